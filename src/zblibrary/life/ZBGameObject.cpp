#include "zblibrary/life/ZBGameObject.h"

#include "platform/Errors.h"

ZBGameObject::~ZBGameObject() {
    if (isDestroyed_) *isDestroyed_ = true;
}

void ZBGameObject::ask(Input input) {
    asked_.push_back(input);
    if (asked_.size() > 1) return;
    bool isDestroyed = false;  // by one of its callbacks
    isDestroyed_ = &isDestroyed;
    while (!asked_.empty()) {
        take(asked_.front(), isDestroyed);
        if (isDestroyed) return;
        asked_.erase(asked_.begin());
    }
    isDestroyed_ = nullptr;
}

// The state changes only after the last callback.
void ZBGameObject::take(Input input, const bool& isDestroyed) {
    const State state = state_;
    if (input == Input::kStart && state == State::kDead) {
        if (follows_.pause) listen(*follows_.pause, [this] { pause(); });
        if (follows_.resume) listen(*follows_.resume, [this] { resume(); });
        if (follows_.stop) listen(*follows_.stop, [this] { stop(); });
        Errors::protect([this] { onStart(); });
        if (!isDestroyed) state_ = State::kAlive;
    }
    if (input == Input::kPause && state == State::kAlive) {
        Errors::protect([this] { onPause(); });
        if (isDestroyed) return;
        timers.pauseAll();
        tweens.pauseAll();
        state_ = State::kPaused;
    }
    if ((input == Input::kResume || input == Input::kStop) && state == State::kPaused) {
        timers.resumeAll();
        tweens.resumeAll();
        Errors::protect([this] { onResume(); });
        if (!isDestroyed) state_ = State::kAlive;
    }
    if (isDestroyed) return;
    if (input == Input::kStop && state != State::kDead) {
        Errors::protect([this] { onStop(); });
        if (isDestroyed) return;
        timers.cancelAll();
        tweens.cancelAll();
        if (isDestroyed) return;
        // What the last callbacks have started ends here too.
        timers.clear();
        tweens.clear();
        listening_.clear();
        state_ = State::kDead;
    }
}
