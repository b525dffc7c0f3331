#include "zblibrary/device/ZBLocalNotifications.h"

#include <algorithm>
#include <cmath>
#include <ctime>

#include "platform/Checked.h"
#include "platform/Clock.h"
#include "zblibrary/device/Reminders.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

constexpr std::string_view kEnabled = "kZBLocalNotificationsEnabled";

OccurrenceReport fitIntoWindow(const std::optional<TimeWindow>& window, double now, double secondsFromNow) {
    if (!window) return {.secondsFromNow = secondsFromNow};
    const auto target = static_cast<std::time_t>(now + secondsFromNow);
    std::tm date{};
    localtime_r(&target, &date);
    if (window->from <= date.tm_hour && date.tm_hour < window->to) return {.secondsFromNow = secondsFromNow};

    if (date.tm_hour > window->from) ++date.tm_mday;
    date.tm_hour = window->from;
    date.tm_min = date.tm_sec = 0;
    date.tm_isdst = -1;  // `mktime` finds out whether the new date has daylight saving time
    return {.scheduled = !window->dontReschedule,
            .rescheduled = true,
            .secondsFromNow = static_cast<double>(std::mktime(&date)) - now};
}

void schedule(const NotifInfo& notification, double time) {
    Reminders::schedule({.alert = notification.alert,
                         .badge = notification.badge,
                         .sound = notification.sound == "default" ? "" : notification.sound,
                         .time = time});
}

}  // namespace

namespace ZBLocalNotifications {

void start() { Reminders::askPermission(); }

Result registerAlways(const NotifInfo& notification, double secondsFromNow, Repeat repeat) {
    constexpr double kMaxRepeats = 10'000;  // prevents an almost endless loop
    constexpr double kMaxSeconds = 1e10;    // about 300 years, to stay in the range of the calendar functions
    checked(repeat.times, "ZBLocalNotifications: times", 0, kMaxRepeats);
    checked(secondsFromNow, "ZBLocalNotifications: secondsFromNow", -kMaxSeconds, kMaxSeconds);
    checked(repeat.afterSeconds, "ZBLocalNotifications: afterSeconds", -kMaxSeconds, kMaxSeconds);
    const double now = std::floor(Clock::wallTime());
    Result result;
    for (int i = 0; i <= repeat.times; ++i)
        result.occurrences.push_back(
            fitIntoWindow(notification.timeWindow, now, secondsFromNow + repeat.afterSeconds * i));
    result.scheduled =
        std::ranges::all_of(result.occurrences, [](auto& occurrence) { return occurrence.scheduled; });
    if (!result.scheduled) return result;
    for (const OccurrenceReport& occurrence : result.occurrences)
        schedule(notification, now + occurrence.secondsFromNow);
    return result;
}

Result registerIfEnabled(const NotifInfo& notification, double secondsFromNow, Repeat repeat) {
    return getEnableLocalNotifications() ? registerAlways(notification, secondsFromNow, repeat) : Result{};
}

void registerUTC(const NotifInfo& notification, const UTCDate& date) {
    std::tm calendar{.tm_sec = date.second,
                     .tm_min = date.minute,
                     .tm_hour = date.hour,
                     .tm_mday = date.day,
                     .tm_mon = date.month - 1,
                     .tm_year = date.year - 1900};
    schedule(notification, static_cast<double>(timegm(&calendar)));
}

UTCDate formatUTCDate(double secondsSinceEpoch) {
    const auto time = static_cast<std::time_t>(secondsSinceEpoch);
    std::tm calendar{};
    gmtime_r(&time, &calendar);
    return {.year = calendar.tm_year + 1900,
            .month = calendar.tm_mon + 1,
            .day = calendar.tm_mday,
            .hour = calendar.tm_hour,
            .minute = calendar.tm_min,
            .second = calendar.tm_sec};
}

UTCDate getUTCDate() { return formatUTCDate(Clock::wallTime()); }

void unregisterAll() { Reminders::cancelAll(); }
void clearBadge() { Reminders::setBadge(0); }

bool getEnableLocalNotifications() { return ZBSettings::isOn(kEnabled); }

void setEnableLocalNotifications(bool enabled, bool force) {
    if (enabled == getEnableLocalNotifications() && !force) return;
    ZBSettings::write(kEnabled, enabled);
    if (!enabled) unregisterAll();
}

}  // namespace ZBLocalNotifications
