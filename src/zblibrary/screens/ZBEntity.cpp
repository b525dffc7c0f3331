#include "zblibrary/screens/ZBEntity.h"

#include <utility>

#include "platform/Errors.h"

void ZBEntity::init() {
    if (finished_ || std::exchange(initialized_, true)) return;
    const auto on = [this](const Notification<>& notification, auto action) {
        listening_.push_back(ZBNotification::listen(notification, action));
    };
    on(kPauseNotification, [this] { doPause(); });
    on(kResumeNotification, [this] { resume(); });
    on(kRestartNotification, [this] { restart(); });
    on(kGameOverNotification, [this] { finish(); });
    on(kExitGameNotification, [this] { finish(); });
    Errors::protect([this] { onInit(); });  // may destroy the entity
}

void ZBEntity::doPause() {
    timers.pauseAll();
    tweens.pauseAll();
    Errors::protect([this] { onPause(); });
}

void ZBEntity::resume() {
    timers.resumeAll();
    tweens.resumeAll();
    Errors::protect([this] { onResume(); });
}

// A callback may destroy the entity. Its timers go with it, so a WeakRef to them shows whether it is still
// there.
void ZBEntity::finish() {
    if (std::exchange(finished_, true)) return;
    const WeakRef isThere(timers);
    timers.cancelAll();
    tweens.cancelAll();
    if (!isThere) return;
    listening_.clear();
    Errors::protect([this] { onFinish(); });
}

void ZBEntity::restart() {
    const WeakRef isThere(timers);
    finish();
    if (!isThere) return;
    initialized_ = finished_ = false;
    init();
}
