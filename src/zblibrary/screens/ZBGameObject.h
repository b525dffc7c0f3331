// Base class for objects that can be started, paused and stopped. Their timers and tweens are paused and
// cancelled with them, and their subscriptions end when they stop.
#pragma once

#include <utility>
#include <vector>

#include "platform/Timer.h"
#include "platform/Tween.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/motion/Tasks.h"

// Notifications that pause, resume and stop an object. Several objects can use the same ones.
struct GameObjectNotifications {
    const Notification<>* pause = nullptr;
    const Notification<>* resume = nullptr;
    const Notification<>* stop = nullptr;
};

// Must be started after its construction. Calls that don't fit its state are ignored, such as `pause` before
// `start`. Calls from one of its own callbacks, such as `onStart`, take effect after the current change of
// state. Call `stop` before you remove the object.
class ZBGameObject {
public:
    enum class State { kDead, kAlive, kPaused };

    explicit ZBGameObject(GameObjectNotifications notifications = {}) : notifications_(notifications) {}
    ZBGameObject(const ZBGameObject&) = delete;
    ZBGameObject& operator=(const ZBGameObject&) = delete;
    virtual ~ZBGameObject() = default;

    void start() { requestTransition(Input::kStart); }
    void pause() { requestTransition(Input::kPause); }  // pauses timers and tweens, not subscriptions
    void resume() { requestTransition(Input::kResume); }

    // Resumes a paused object first. The object can be started again later.
    void stop() { requestTransition(Input::kStop); }
    State state() const { return state_; }

    // The object pauses, resumes and cancels its timers and tweens. But a timer or tween that you start while
    // the object is paused runs immediately.
    Tasks<Timer> timers;
    Tasks<Tween> tweens;

protected:
    virtual void onStart() {}
    virtual void onPause() {}   // called before its timers and tweens are paused
    virtual void onResume() {}  // called after its timers and tweens were resumed
    virtual void onStop() {}    // called before its timers and tweens are cancelled

    // Subscribes until the object stops.
    template <class... Payload, class Listener>
    void listen(const Notification<Payload...>& notification, Listener&& listener) {
        subscriptions_.push_back(ZBNotification::listen(notification, std::forward<Listener>(listener)));
    }
    void listen(Subscription subscription) { subscriptions_.push_back(std::move(subscription)); }

private:
    enum class Input { kStart, kPause, kResume, kStop };

    void requestTransition(Input input);
    void applyTransition(Input input);

    const GameObjectNotifications notifications_;
    State state_ = State::kDead;
    std::vector<Subscription> subscriptions_;
    std::vector<Input> pendingInputs_;  // the first one is being processed
};
