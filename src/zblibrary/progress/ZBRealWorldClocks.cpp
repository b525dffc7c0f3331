#include "zblibrary/progress/ZBRealWorldClocks.h"

#include <algorithm>

#include "platform/Clock.h"

namespace {

// The player has set the time of his device back: it would take as long to catch up.
bool follow(ClockRecord& clock) {
    const double back = clock.setTime - Clock::wallTime();
    if (back <= 0) return false;
    for (double* time : {&clock.startTime, &clock.endTime, &clock.setTime}) *time -= back;
    return true;
}

}  // namespace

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
    for (auto& [key, clock] : Clocks(data_.localData())) {
        if (!self) return;
        if (follow(clock) && data_.localData().contains(key))  // a listener may have cleared it
            setAbsoluteClock(key, clock);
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

void ZBRealWorldClocks::updateStoredClocks(std::string_view filename) {
    Clocks clocks = storedClocks(filename);
    if (std::ranges::count_if(clocks, [](auto& entry) { return follow(entry.second); }) > 0)
        ZBTableToFile::write(Json(clocks), filename);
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
