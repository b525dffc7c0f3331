// An older life cycle than ZBGameObject's, for games that still tell their objects of a restart or of the
// game's end: begun, paused, resumed and finished by the game's announcements.
#pragma once

#include <vector>

#include "platform/Timer.h"
#include "platform/Tween.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/motion/Tasks.h"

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

    void init();  // once, until it is finished or the game begins anew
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
