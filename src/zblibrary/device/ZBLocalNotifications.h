// Schedules notifications that remind the player of the game, and stores whether the player wants them.
#pragma once

#include <optional>
#include <string>
#include <vector>

// The hours of the day in which a notification may appear, in local time. With 9 and 18, it may appear from
// 9:00 to 17:59. `from` must be less than `to`, so a window can't extend past midnight.
struct TimeWindow {
    int from = 0;
    int to = 24;
    // True: if the notification or one of its repetitions is outside of the window, nothing is scheduled.
    // False: each notification outside of the window is moved to the start of the next window.
    bool dontReschedule = false;
};

struct NotifInfo {
    std::string alert;
    int badge = 0;
    std::string sound = "default";
    std::optional<TimeWindow> timeWindow{};
};

struct OccurrenceReport {
    bool scheduled = true;
    bool rescheduled = false;   // the requested time was outside of the TimeWindow
    double secondsFromNow = 0;  // until the notification; if `rescheduled` is true, until the next window
};

struct UTCDate {
    int year = 1970;
    int month = 1;
    int day = 1;
    int hour = 0;
    int minute = 0;
    int second = 0;

    bool operator==(const UTCDate&) const = default;
};

namespace ZBLocalNotifications {

// Asks the player for permission, unless the device remembers the answer.
void start();

struct Result {
    bool scheduled = false;  // true: all occurrences were scheduled; false: none of them
    std::vector<OccurrenceReport> occurrences;
};

struct Repeat {
    int times = 0;  // repetitions after the first notification
    double afterSeconds = 0;
};

Result registerAlways(const NotifInfo& notification, double secondsFromNow, Repeat repeat = {});

// Does nothing and returns an empty result if the player has turned notifications off.
Result registerIfEnabled(const NotifInfo& notification, double secondsFromNow, Repeat repeat = {});

// Schedules the notification for exactly this time. Ignores its `timeWindow` and the player's setting.
void registerUTC(const NotifInfo& notification, const UTCDate& date);
UTCDate formatUTCDate(double secondsSinceEpoch);
UTCDate getUTCDate();

void unregisterAll();
void clearBadge();  // removes the number from the game's icon

bool getEnableLocalNotifications();

// Turning notifications off cancels the scheduled ones. Does nothing if the setting doesn't change, unless
// `force` is true.
void setEnableLocalNotifications(bool enabled, bool force = false);

}  // namespace ZBLocalNotifications
