#include "zblibrary/analytics/ConsoleTracker.h"

#include <fmt/format.h>

#include "platform/Journal.h"

namespace {

template <class... Values>
void say(std::string_view what, const Values&... values) {
    std::string line = fmt::format("ZBAnalytics :: debug :: {}", what);
    ((line += fmt::format("\t{}", values)), ...);
    Journal::print(line);
}

}  // namespace

void ConsoleTracker::newTracker(std::string_view propertyId) {
    say("Creating new tracker with id: ", propertyId);
}
void ConsoleTracker::setScreenName(std::string_view name) { say("Setting screen name: ", name); }
void ConsoleTracker::sendViewHit() { say("Sending view hit"); }
void ConsoleTracker::sendEventHit(std::string_view category, std::string_view action, std::string_view label,
                                  std::optional<double> value) {
    say("Sending event hit ", category, action, label, value ? fmt::to_string(*value) : "");
}
void ConsoleTracker::sendErrorHit(std::string_view description) { say("Sending error hit ", description); }
void ConsoleTracker::sendSocialHit(std::string_view network, std::string_view action,
                                   std::string_view target) {
    say("Sending social hit ", network, action, target);
}
void ConsoleTracker::sendTimingHit(std::string_view category, double value, std::string_view name,
                                   std::string_view label) {
    say("Sending timing hit ", category, value, name, label);
}
void ConsoleTracker::sendPurchaseHit(std::string_view product, double price, std::string_view currency) {
    say("Sending purchase hit", product, price, currency);
}
void ConsoleTracker::setSampleRate(double percent) { say("Setting sample rate to ", percent); }
void ConsoleTracker::setDryRun(bool isOn) { say("Setting dry run to ", isOn); }
bool ConsoleTracker::isDryRunEnabled() {
    say("Is dry run enabled ? yes");
    return true;
}
void ConsoleTracker::setAppOptOut(bool isOut) { say("Setting opt out to ", isOut); }
void ConsoleTracker::setLocalDispatchPeriod(double seconds) { say("Setting dispatch period", seconds); }
void ConsoleTracker::dispatchLocalHits() { say("Dispatching local hits"); }
