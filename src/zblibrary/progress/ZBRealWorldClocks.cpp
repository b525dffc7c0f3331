#include "zblibrary/progress/ZBRealWorldClocks.h"

#include <algorithm>

#include "platform/Clock.h"

double ClockRecord::elapsedFraction() const {
    if (endTime == startTime) return 1;
    return std::clamp((Clock::wallTime() - startTime) / (endTime - startTime), 0.0, 1.0);
}

double ClockRecord::remainingTime() const {
    return std::min(endTime - Clock::wallTime(), endTime - startTime);
}

ZBRealWorldClocks::ZBRealWorldClocks(Params params)
    : ZBGameObject(params.follows),
      params_(std::move(params)),
      data_({.notification = params_.notification, .filename = params_.filename, .shouldNotifyNils = false}) {
}

void ZBRealWorldClocks::setClock(const std::string& key, double deltaTime) {
    const double now = Clock::wallTime();
    setAbsoluteClock(key, {now, now + deltaTime / 1000});
}

void ZBRealWorldClocks::setAbsoluteClock(const std::string& key, ClockRecord clock) {
    restoreIfDead();
    clock.setTime = Clock::wallTime();
    data_.writeLocalDataAndSave(key, clock);
}

void ZBRealWorldClocks::update() {
    const Ref<ZBRealWorldClocks> self(this);
    // The player has set the time of his device back: it would take as long to catch up.
    const double now = Clock::wallTime();
    for (const auto& [key, clock] : Clocks(data_.localData())) {
        if (!self) return;
        const double back = clock.setTime - now;
        if (back > 0 && data_.localData().contains(key))  // a listener may have cleared it
            setAbsoluteClock(key, {clock.startTime - back, clock.endTime - back});
    }
    if (self) data_.notifyAllCurrentData();
}

void ZBRealWorldClocks::clearClock(const std::string& key) {
    restoreIfDead();
    data_.removeLocalData(key);
    data_.overwriteSavedData();
}

void ZBRealWorldClocks::clearAllClocks() { data_.clearLocalDataAndSave(); }

ZBRealWorldClocks::Clocks ZBRealWorldClocks::storedClocks(std::string_view filename) {
    return ZBAsyncData<ClockRecord>::peekDataFile(filename);
}

void ZBRealWorldClocks::onStart() {
    isRestored_ = true;
    timers.start("kUpdate",
                 {.duration = params_.tickDelay, .count = kEndless, .onTick = [this] { update(); }});
    data_.restoreLocalData();  // announces them: whoever hears that all have finished may end the object
}

void ZBRealWorldClocks::onStop() {
    data_.hibernateData();
    isRestored_ = false;
}

// Every change writes the whole file, so a change of one clock must know the others.
void ZBRealWorldClocks::restoreIfDead() {
    if (!isRestored_) data_.restoreLocalData();
}
