// Base class for objects in older games, such as monsters. New games use ZBGameObject.
#pragma once

#include <vector>

#include "platform/Timer.h"
#include "platform/Tween.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/motion/Tasks.h"

// These notifications pause, resume, restart or finish all entities that are initialized and not finished.
inline const Notification<> kPauseNotification{"pause"};
inline const Notification<> kResumeNotification{"resume"};
inline const Notification<> kRestartNotification{"restart"};
inline const Notification<> kGameOverNotification{"gameOver"};
inline const Notification<> kExitGameNotification{"exitGame"};

class ZBEntity {
public:
    ZBEntity() = default;
    ZBEntity(const ZBEntity&) = delete;
    ZBEntity& operator=(const ZBEntity&) = delete;
    virtual ~ZBEntity() = default;

    void init();  // only the first call has an effect
    void doPause();
    void resume();
    void finish();

    bool isInitialized() const { return initialized_; }
    bool isFinished() const { return finished_; }

    Tasks<Timer> timers;
    Tasks<Tween> tweens;

protected:
    virtual void onInit() {}
    virtual void onPause() {}
    virtual void onResume() {}
    virtual void onFinish() {}

private:
    void restart();

    bool initialized_ = false;
    bool finished_ = false;
    std::vector<Subscription> subscriptions_;
};
