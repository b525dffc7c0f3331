#include "zblibrary/screens/ZBGameObject.h"

#include "platform/Errors.h"

void ZBGameObject::requestTransition(Input input) {
    pendingInputs_.push_back(input);
    if (pendingInputs_.size() > 1) return;
    const WeakRef isThere(timers);
    while (!pendingInputs_.empty()) {
        applyTransition(pendingInputs_.front());
        if (!isThere) return;
        pendingInputs_.erase(pendingInputs_.begin());
    }
}

// The state changes only after the last callback. Any of them may destroy the object: its timers go with it,
// so a WeakRef to them shows whether it is still there.
void ZBGameObject::applyTransition(Input input) {
    const WeakRef isThere(timers);
    const State state = state_;
    if (input == Input::kStart && state == State::kDead) {
        if (follows_.pause) listen(*follows_.pause, [this] { pause(); });
        if (follows_.resume) listen(*follows_.resume, [this] { resume(); });
        if (follows_.stop) listen(*follows_.stop, [this] { stop(); });
        Errors::protect([this] { onStart(); });
        if (isThere) state_ = State::kAlive;
    }
    if (input == Input::kPause && state == State::kAlive) {
        Errors::protect([this] { onPause(); });
        if (!isThere) return;
        timers.pauseAll();
        tweens.pauseAll();
        state_ = State::kPaused;
    }
    if ((input == Input::kResume || input == Input::kStop) && state == State::kPaused) {
        timers.resumeAll();
        tweens.resumeAll();
        Errors::protect([this] { onResume(); });
        if (isThere) state_ = State::kAlive;
    }
    if (!isThere) return;
    if (input == Input::kStop && state != State::kDead) {
        Errors::protect([this] { onStop(); });
        if (!isThere) return;
        timers.cancelAll();
        tweens.cancelAll();
        if (!isThere) return;
        // What the last callbacks have started ends here too.
        timers.clear();
        tweens.clear();
        listening_.clear();
        state_ = State::kDead;
    }
}
