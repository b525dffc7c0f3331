// For what is told inside the very call that brings it: a value is replaced, a steering ends. Whoever hears
// of it may make the same call again, and must not set off an endless state.
#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "platform/Callback.h"
#include "platform/Frame.h"

class ReentrancyGuard {
public:
    // Nothing when it is called while another one is being told.
    void runUnlessBusy(const Callback<void()>& action) {
        if (!state_->isRunning) run(state_, action);
    }

    // At once, or in the next frame when another one is being told.
    void runOrDefer(Callback<void()> action) {
        if (state_->isRunning)
            runNextFrame(std::move(action));
        else
            run(state_, action);
    }

    // In the next frame, unless this has ended by then.
    void runNextFrame(Callback<void()> action) {
        state_->deferred.push_back(std::move(action));
        if (state_->nextFrame) return;
        state_->nextFrame = Frame::onEach([weak = std::weak_ptr(state_)] {
            std::vector<Callback<void()>> deferred;
            if (const auto state = weak.lock()) {
                state->nextFrame.cancel();
                deferred.swap(state->deferred);
            }
            // Any of them may end the object, and the rest with it.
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

    // The object may go meanwhile, and its state with it.
    static void run(const std::shared_ptr<State> state, const Callback<void()>& action) {
        state->isRunning = true;
        action();
        state->isRunning = false;
    }

    std::shared_ptr<State> state_ = std::make_shared<State>();
};
