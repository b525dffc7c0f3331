// Something that lives on a screen. What it has running, and what it listens to, rests and ends with it.
#pragma once

#include <utility>
#include <vector>

#include "platform/Timer.h"
#include "platform/Tween.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/motion/Tasks.h"

// Through which a whole screen pauses, resumes and stops its objects at once.
struct GameObjectNotifications {
    const Notification<>* pause = nullptr;
    const Notification<>* resume = nullptr;
    const Notification<>* stop = nullptr;
};

// Begins dead: start it once it is in its place. What doesn't fit its state (a pause of a dead object, say)
// does nothing; what is asked of it from inside one of its own callbacks is done after that callback's step.
// Whoever removes it stops it first.
class ZBGameObject {
public:
    enum class State { kDead, kAlive, kPaused };

    explicit ZBGameObject(GameObjectNotifications notifications = {}) : notifications_(notifications) {}
    ZBGameObject(const ZBGameObject&) = delete;
    ZBGameObject& operator=(const ZBGameObject&) = delete;
    virtual ~ZBGameObject() = default;

    void start() { requestTransition(Input::kStart); }
    void pause() { requestTransition(Input::kPause); }  // its timers and tweens stand still, it still listens
    void resume() { requestTransition(Input::kResume); }  // they go on with what was left
    void stop() {
        requestTransition(Input::kStop);
    }  // a paused object is resumed first; it may start again later
    State state() const { return state_; }

    // What is started while the object is paused runs all the same.
    Tasks<Timer> timers;
    Tasks<Tween> tweens;

protected:
    virtual void onStart() {}
    virtual void onPause() {}   // before its timers and tweens pause
    virtual void onResume() {}  // after they have resumed
    virtual void onStop() {}    // before they are cancelled

    // Until the object stops.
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
    std::vector<Input> pendingInputs_;  // the first is being done
};
