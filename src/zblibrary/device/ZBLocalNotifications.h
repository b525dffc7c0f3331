// Reminders to come back to the game, and the player's switch for them.
#pragma once

#include <optional>
#include <string>
#include <vector>

// Local hours of one day, 0 to 23: from `from` up to but not including `to`.
struct TimeWindow {
    int from = 0;
    int to = 24;
    bool dontReschedule = false;  // rather none than one at another time
};

struct NotifInfo {
    std::string alert;
    int badge = 0;
    std::string sound = "default";
    std::optional<TimeWindow> timeWindow{};
};

struct OccurrenceReport {
    bool scheduled = true;
    bool rescheduled = false;  // moved into the window
    double secondsFromNow = 0;
};

namespace ZBLocalNotifications {

struct Result {
    bool scheduled = false;  // all of them or none
    std::vector<OccurrenceReport> occurrences;
};

struct Repeat {
    int times = 0;  // after the first one
    double afterSeconds = 0;
};

Result registerAlways(const NotifInfo& notification, double secondsFromNow, Repeat repeat = {});

// Nothing, and no occurrences, while the player wants none.
Result registerIfEnabled(const NotifInfo& notification, double secondsFromNow, Repeat repeat = {});

void unregisterAll();

bool getEnableLocalNotifications();
void setEnableLocalNotifications(bool enabled);  // switching off cancels what is scheduled

}  // namespace ZBLocalNotifications
