#include "zblibrary/progress/ZBRealWorldAlarms.h"

#include <algorithm>
#include <utility>

#include "platform/Application.h"
#include "platform/Checked.h"
#include "platform/Clock.h"
#include "platform/Errors.h"
#include "zblibrary/storage/ZBTableToFile.h"

ZBRealWorldAlarms::ZBRealWorldAlarms(Params params)
    : ZBGameObject(params.follows), params_(std::move(params)) {}

void ZBRealWorldAlarms::newAlarm(const std::string& notification, double deltaTime) {
    newAbsoluteAlarm(notification, Clock::wallTime() + deltaTime / 1000);
}

void ZBRealWorldAlarms::newAbsoluteAlarm(const std::string& notification, double absoluteTime) {
    checked(absoluteTime, "ZBRealWorldAlarms: the time of " + notification);  // NaN would break the sorting
    change([&] {
        schedule_.insert(std::ranges::upper_bound(schedule_, absoluteTime, {}, &AlarmEntry::time),
                         {notification, absoluteTime});
    });
}

void ZBRealWorldAlarms::cleanAlarmsOf(std::string_view notification) {
    cleanAlarmsOfUpTo(notification, Clock::wallTime());
}

void ZBRealWorldAlarms::cleanAlarmsOfUpTo(std::string_view notification, double upTo) {
    change([&] {
        std::erase_if(schedule_, [&](const AlarmEntry& alarm) {
            return alarm.notification == notification && alarm.time < upTo;
        });
    });
}

void ZBRealWorldAlarms::cancelAllAlarms() {
    change([&] { schedule_.clear(); });
}

void ZBRealWorldAlarms::notifyPastAlarmsOf(std::string_view notification) {
    std::vector<AlarmEntry> past = schedule_;
    std::erase_if(past, [&, now = Clock::wallTime()](const AlarmEntry& alarm) {
        return alarm.notification != notification || alarm.time > now;
    });
    announce(past);
}

// Checks each alarm again, because a listener may cancel the next alarms or destroy this object.
void ZBRealWorldAlarms::announce(const std::vector<AlarmEntry>& alarms) {
    const WeakRef<ZBRealWorldAlarms> self(this);
    for (const AlarmEntry& alarm : alarms)
        if (self && std::ranges::find(schedule_, alarm) != schedule_.end())
            ZBNotification::announce(params_.notification, alarm.time, alarm.notification);
}

void ZBRealWorldAlarms::save() const { ZBTableToFile::write(Json(schedule_), params_.filename); }

void ZBRealWorldAlarms::load() {
    schedule_.clear();
    if (const auto saved = ZBTableToFile::read(params_.filename); saved && saved->is_array())
        for (const Json& alarm : *saved)
            Errors::protect("reading an alarm", [&] { schedule_.push_back(alarm.get<AlarmEntry>()); });
    std::ranges::stable_sort(schedule_, {}, &AlarmEntry::time);
    arm();
}

void ZBRealWorldAlarms::onStart() {
    isRunning_ = true;
    announcedUpTo_ = Clock::wallTime();
    load();
    listen(Application::on(Application::Event::kResume, [this] { arm(); }));
}

void ZBRealWorldAlarms::onPause() { isRunning_ = false; }

void ZBRealWorldAlarms::onResume() {
    isRunning_ = true;
    arm();
}

void ZBRealWorldAlarms::onStop() {
    isRunning_ = false;
    save();
}

// Calls `change`, and then writes all alarms to the file. Before `start`, the saved alarms aren't in memory
// yet. They are loaded first, because they would be overwritten otherwise.
template <class Change>
void ZBRealWorldAlarms::change(Change&& change) {
    if (state() == State::kDead) load();
    // Mark all alarms up to now as announced, so that a new alarm with a time in the past isn't announced.
    // Don't do this while an older alarm is due but not announced yet, because it would be skipped, too.
    const double now = Clock::wallTime();
    const auto next = std::ranges::upper_bound(schedule_, announcedUpTo_, {}, &AlarmEntry::time);
    if (next == schedule_.end() || next->time > now) announcedUpTo_ = now;
    change();
    save();
    arm();
}

void ZBRealWorldAlarms::arm() {
    if (!isRunning_) return;
    const double now = Clock::wallTime();
    // If the player has set the clock back, `announcedUpTo_` is in the future. Alarms before it would be
    // skipped.
    announcedUpTo_ = std::min(announcedUpTo_, now);
    const auto next = std::ranges::upper_bound(schedule_, announcedUpTo_, {}, &AlarmEntry::time);
    if (next == schedule_.end()) return timers.cancel("kAlarm");
    // Check regularly: the player may change the clock, and the frame clock stops while the computer sleeps.
    constexpr double kMaxWaitTime = 5;  // s
    timers.start("kAlarm", ServiceTimer({.duration = std::clamp(next->time - now, 0.0, kMaxWaitTime) * 1000,
                                         .onTick = [this] { fire(); }}));
}

void ZBRealWorldAlarms::fire() {
    const double now = Clock::wallTime();
    const auto from = std::ranges::upper_bound(schedule_, announcedUpTo_, {}, &AlarmEntry::time);
    const auto to = std::ranges::upper_bound(schedule_, now, {}, &AlarmEntry::time);
    const std::vector<AlarmEntry> due(from, std::max(from, to));
    announcedUpTo_ = now;
    arm();
    announce(due);
}
