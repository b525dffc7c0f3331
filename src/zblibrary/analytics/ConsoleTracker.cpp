#include "zblibrary/analytics/ConsoleTracker.h"

#include <fmt/format.h>

#include "platform/Journal.h"

namespace {

template <class... Values>
void note(std::string_view what, const Values&... values) {
    std::string line = fmt::format("ZBAnalytics :: debug :: {}", what);
    ((line += fmt::format("\t{}", values)), ...);
    Journal::note(line);
}

}  // namespace

void ConsoleTracker::newTracker(std::string_view propertyId) {
    note("Creating new tracker with id: ", propertyId);
}
void ConsoleTracker::setScreenName(std::string_view name) { note("Setting screen name: ", name); }
void ConsoleTracker::sendViewHit() { note("Sending view hit"); }
void ConsoleTracker::sendEventHit(std::string_view category, std::string_view action, std::string_view label,
                                  std::optional<double> value) {
    note("Sending event hit ", category, action, label, value ? fmt::to_string(*value) : "");
}
void ConsoleTracker::sendErrorHit(std::string_view description) { note("Sending error hit ", description); }
void ConsoleTracker::sendSocialHit(std::string_view network, std::string_view action,
                                   std::string_view target) {
    note("Sending social hit ", network, action, target);
}
void ConsoleTracker::sendTimingHit(std::string_view category, double value, std::string_view name,
                                   std::string_view label) {
    note("Sending timing hit ", category, value, name, label);
}
void ConsoleTracker::sendPurchaseHit(std::string_view product, double price, std::string_view currency) {
    note("Sending purchase hit", product, price, currency);
}
void ConsoleTracker::setSampleRate(double percent) { note("Setting sample rate to ", percent); }
void ConsoleTracker::setDryRun(bool isOn) { note("Setting dry run to ", isOn); }
bool ConsoleTracker::isDryRunEnabled() {
    note("Is dry run enabled ? yes");
    return true;
}
void ConsoleTracker::setAppOptOut(bool isOut) { note("Setting opt out to ", isOut); }
void ConsoleTracker::setLocalDispatchPeriod(double seconds) { note("Setting dispatch period", seconds); }
void ConsoleTracker::dispatchLocalHits() { note("Dispatching local hits"); }
