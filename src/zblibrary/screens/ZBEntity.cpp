#include "zblibrary/screens/ZBEntity.h"

#include <utility>

#include "platform/Errors.h"

void ZBEntity::init() {
    if (finished_ || std::exchange(initialized_, true)) return;
    const auto listenFor = [this](const Notification<>& notification, auto action) {
        subscriptions_.push_back(ZBNotification::listen(notification, action));
    };
    listenFor(kPauseNotification, [this] { doPause(); });
    listenFor(kResumeNotification, [this] { resume(); });
    listenFor(kRestartNotification, [this] { restart(); });
    listenFor(kGameOverNotification, [this] { finish(); });
    listenFor(kExitGameNotification, [this] { finish(); });
    Errors::protect([this] { onInit(); });  // last, because `onInit` may destroy the entity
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

// A callback may destroy this object. `timers` is destroyed with it, so a WeakRef to `timers` shows whether
// the object still exists.
void ZBEntity::finish() {
    if (std::exchange(finished_, true)) return;
    const WeakRef exists(timers);
    timers.cancelAll();
    tweens.cancelAll();
    if (!exists) return;
    subscriptions_.clear();
    Errors::protect([this] { onFinish(); });
}

void ZBEntity::restart() {
    const WeakRef exists(timers);
    finish();
    if (!exists) return;
    initialized_ = finished_ = false;
    init();
}
