#include "zblibrary/progress/ZBRealWorldClocks.h"

#include <algorithm>

#include "platform/Checked.h"
#include "platform/Clock.h"

namespace {

constexpr double kUpdateInterval = 60;  // seconds between two updates of `ClockRecord::setTime`

// If the player has set the device clock back, moves the countdown back, too, so that it doesn't take longer.
// While the countdown runs, also updates `setTime` once a minute. Returns true if `clock` has changed.
bool updateForClockChange(ClockRecord& clock) {
    const double elapsed = Clock::wallTime() - clock.setTime;
    if (elapsed >= 0 && (elapsed < kUpdateInterval || clock.setTime >= clock.endTime)) return false;
    clock.setTime += elapsed;
    if (elapsed < 0) {
        clock.startTime += elapsed;
        clock.endTime += elapsed;
    }
    return true;
}

}  // namespace

double ClockRecord::elapsedFraction() const {
    if (!(endTime > startTime)) return 1;
    return std::clamp((Clock::wallTime() - startTime) / (endTime - startTime), 0.0, 1.0);
}

double ClockRecord::remainingTime() const {
    return std::min(endTime - Clock::wallTime(), endTime - startTime);
}

ZBRealWorldClocks::ZBRealWorldClocks(Params params)
    : ZBGameObject(params.follows),
      params_(std::move(params)),
      data_({.notification = params_.notification,
             .filename = params_.filename,
             .dataNotifications = params_.dataNotifications,
             .shouldNotifyNils = false,
             .staticFields = params_.staticFields}) {}

void ZBRealWorldClocks::setClock(const std::string& key, double deltaTime) {
    const double now = Clock::wallTime();
    setAbsoluteClock(key, {now, now + deltaTime / 1000});
}

void ZBRealWorldClocks::setAbsoluteClock(const std::string& key, ClockRecord clock) {
    for (const double time : {clock.startTime, clock.endTime})
        checked(time, "ZBRealWorldClocks: a time of " + key);  // JSON files can't contain NaN or infinity
    clock.setTime = Clock::wallTime();
    if (isRestored_) return data_.writeLocalDataAndSave(key, clock);
    changeFile([&](Clocks& clocks) { clocks.insert_or_assign(key, clock); });
}

void ZBRealWorldClocks::update() {
    const WeakRef<ZBRealWorldClocks> self(this);
    for (auto& [key, clock] : Clocks(data_.localData())) {
        if (!self) return;
        // The listener of an earlier clock may have cleared this one.
        if (updateForClockChange(clock) && data_.localData().contains(key)) setAbsoluteClock(key, clock);
    }
    if (self) data_.notifyAllCurrentData();
}

void ZBRealWorldClocks::clearClock(const std::string& key) {
    if (!isRestored_) return changeFile([&](Clocks& clocks) { clocks.erase(key); });
    data_.removeLocalData(key);
    data_.overwriteSavedData();
}

void ZBRealWorldClocks::clearAllClocks() { data_.clearLocalDataAndSave(); }

ZBRealWorldClocks::Clocks ZBRealWorldClocks::storedClocks(std::string_view filename) {
    return ZBAsyncData<ClockRecord>::peekDataFile(filename);
}

void ZBRealWorldClocks::updateStoredClocks(std::string_view filename) {
    Clocks clocks = storedClocks(filename);
    if (std::ranges::count_if(clocks, [](auto& entry) { return updateForClockChange(entry.second); }) > 0)
        ZBTableToFile::write(Json(clocks), filename);
}

void ZBRealWorldClocks::onStart() {
    isRestored_ = true;
    timers.start("kUpdate",
                 ServiceTimer({.duration = params_.tickDelay, .count = kEndlessCount, .onTick = [this] {
                                   update();
                               }}));
    data_.restoreLocalData();  // last, because a listener may destroy this object
}

void ZBRealWorldClocks::onStop() {
    data_.hibernateData();
    isRestored_ = false;
}

// Changes the clocks in the file. Used before `start`, when the clocks aren't in memory yet.
template <class Change>
void ZBRealWorldClocks::changeFile(Change&& change) {
    Clocks clocks = storedClocks(params_.filename);
    change(clocks);
    ZBTableToFile::write(Json(clocks), params_.filename);
    data_.restoreLocalData();  // last, because a listener may destroy this object
}
