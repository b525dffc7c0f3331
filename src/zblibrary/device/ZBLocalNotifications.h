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

// A moment in the calendar, the same for the whole world.
struct UTCDate {
    int year = 1970;
    int month = 1;  // 1 to 12
    int day = 1;
    int hour = 0;
    int minute = 0;
    int second = 0;

    bool operator==(const UTCDate&) const = default;
};

namespace ZBLocalNotifications {

// Asks the player, once, whether the device may show any.
void start();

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

// At that very moment: neither a window nor the player's switch is looked at.
void registerUTC(const NotifInfo& notification, const UTCDate& date);
UTCDate formatUTCDate(double secondsSinceEpoch);
UTCDate getUTCDate();  // now

void unregisterAll();
void clearBadge();  // takes the number off the program's icon

bool getEnableLocalNotifications();

// Switching off cancels what is scheduled. Does nothing when that is the player's choice already, unless
// forced.
void setEnableLocalNotifications(bool enabled, bool force = false);

}  // namespace ZBLocalNotifications
