#include "zblibrary/screens/ZBGameObject.h"

#include "platform/Errors.h"

void ZBGameObject::requestTransition(Input input) {
    pendingInputs_.push_back(input);
    if (pendingInputs_.size() > 1) return;
    const WeakRef exists(timers);
    while (!pendingInputs_.empty()) {
        applyTransition(pendingInputs_.front());
        if (!exists) return;
        pendingInputs_.erase(pendingInputs_.begin());
    }
}

// Callbacks such as `onStart` are called before `state_` changes. They may destroy this object, and `timers`
// with it. So a WeakRef to `timers` shows whether the object still exists.
void ZBGameObject::applyTransition(Input input) {
    const WeakRef exists(timers);
    const State state = state_;
    if (input == Input::kStart && state == State::kDead) {
        if (notifications_.pause) listen(*notifications_.pause, [this] { pause(); });
        if (notifications_.resume) listen(*notifications_.resume, [this] { resume(); });
        if (notifications_.stop) listen(*notifications_.stop, [this] { stop(); });
        Errors::protect([this] { onStart(); });
        if (exists) state_ = State::kAlive;
    }
    if (input == Input::kPause && state == State::kAlive) {
        Errors::protect([this] { onPause(); });
        if (!exists) return;
        timers.pauseAll();
        tweens.pauseAll();
        state_ = State::kPaused;
    }
    if ((input == Input::kResume || input == Input::kStop) && state == State::kPaused) {
        timers.resumeAll();
        tweens.resumeAll();
        Errors::protect([this] { onResume(); });
        if (exists) state_ = State::kAlive;
    }
    if (!exists) return;
    if (input == Input::kStop && state != State::kDead) {
        Errors::protect([this] { onStop(); });
        if (!exists) return;
        timers.cancelAll();
        tweens.cancelAll();
        if (!exists) return;
        // Also stop timers and tweens that were started by the callbacks of the cancelled ones.
        timers.clear();
        tweens.clear();
        subscriptions_.clear();
        state_ = State::kDead;
    }
}
