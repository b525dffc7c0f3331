#include "zblibrary/life/ZBEntity.h"

void ZBEntity::init() {
    if (finished_ || initialized_) return;
    const auto on = [this](const Notification<>& notification, auto action) {
        listening_.push_back(ZBNotification::listen(notification, action));
    };
    on(kPauseNotification, [this] { doPause(); });
    on(kResumeNotification, [this] { resume(); });
    on(kRestartNotification, [this] {
        finish();
        initialized_ = finished_ = false;
        init();
    });
    on(kGameOverNotification, [this] { finish(); });
    on(kExitGameNotification, [this] { finish(); });
    onInit();
    initialized_ = true;
}

void ZBEntity::doPause() {
    timers.pauseAll();
    tweens.pauseAll();
    onPause();
}

void ZBEntity::resume() {
    timers.resumeAll();
    tweens.resumeAll();
    onResume();
}

void ZBEntity::finish() {
    if (finished_) return;
    timers.cancelAll();
    tweens.cancelAll();
    listening_.clear();
    onFinish();
    finished_ = true;
}
