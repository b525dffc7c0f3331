// Prevents endless recursion between a function and its callbacks. For example, `stop` calls a listener, and
// the listener calls `stop` again.
#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "platform/Callback.h"
#include "platform/Frame.h"

class ReentrancyGuard {
public:
    void runUnlessBusy(const Callback<void()>& action) {
        if (!state_->isRunning) run(state_, action);
    }

    void runOrDefer(Callback<void()> action) {
        if (state_->isRunning)
            defer(std::move(action));
        else
            run(state_, action);
    }

    // Runs the action the next time that the `Frame::onEach` listeners are called. If the guard is destroyed
    // before, the action is skipped.
    void defer(Callback<void()> action) {
        state_->deferred.push_back(std::move(action));
        if (state_->nextFrame) return;
        state_->nextFrame = Frame::onEach([weak = std::weak_ptr(state_)] {
            std::vector<Callback<void()>> deferred;
            if (const auto state = weak.lock()) {
                state->nextFrame.cancel();
                deferred.swap(state->deferred);
            }
            // Each action may destroy the guard. The remaining actions are then skipped.
            for (const auto& each : deferred)
                if (const auto state = weak.lock()) run(state, each);
        });
    }

private:
    struct State {
        bool isRunning = false;
        std::vector<Callback<void()>> deferred{};
        Subscription nextFrame{};
    };

    // `state` is a copy of the pointer, because the action may destroy the guard and its `state_`.
    static void run(const std::shared_ptr<State> state, const Callback<void()>& action) {
        state->isRunning = true;
        action();
        state->isRunning = false;
    }

    std::shared_ptr<State> state_ = std::make_shared<State>();
};
