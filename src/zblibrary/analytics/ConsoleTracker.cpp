#include "zblibrary/analytics/ConsoleTracker.h"

#include <fmt/format.h>

#include "platform/Journal.h"

namespace {

template <class... Values>
void printLine(std::string_view message, const Values&... values) {
    std::string line = fmt::format("ZBAnalytics :: debug :: {}", message);
    ((line += fmt::format("\t{}", values)), ...);
    Journal::print(line);
}

}  // namespace

void ConsoleTracker::newTracker(std::string_view propertyId) {
    printLine("Creating new tracker with id: ", propertyId);
}
void ConsoleTracker::setScreenName(std::string_view name) { printLine("Setting screen name: ", name); }
void ConsoleTracker::sendViewHit() { printLine("Sending view hit"); }
void ConsoleTracker::sendEventHit(std::string_view category, std::string_view action, std::string_view label,
                                  std::optional<double> value) {
    printLine("Sending event hit ", category, action, label, value ? fmt::to_string(*value) : "");
}
void ConsoleTracker::sendErrorHit(std::string_view description) {
    printLine("Sending error hit ", description);
}
void ConsoleTracker::sendSocialHit(std::string_view network, std::string_view action,
                                   std::string_view target) {
    printLine("Sending social hit ", network, action, target);
}
void ConsoleTracker::sendTimingHit(std::string_view category, double value, std::string_view name,
                                   std::string_view label) {
    printLine("Sending timing hit ", category, value, name, label);
}
void ConsoleTracker::sendPurchaseHit(std::string_view product, double price, std::string_view currency) {
    printLine("Sending purchase hit", product, price, currency);
}
void ConsoleTracker::setSampleRate(double percent) { printLine("Setting sample rate to ", percent); }
void ConsoleTracker::setDryRun(bool isOn) { printLine("Setting dry run to ", isOn); }
bool ConsoleTracker::isDryRunEnabled() {
    printLine("Is dry run enabled ? yes");
    return true;
}
void ConsoleTracker::setAppOptOut(bool isOut) { printLine("Setting opt out to ", isOut); }
void ConsoleTracker::setLocalDispatchPeriod(double seconds) { printLine("Setting dispatch period", seconds); }
void ConsoleTracker::dispatchLocalHits() { printLine("Dispatching local hits"); }
