// For what is told inside the very call that brings it: a value is replaced, a steering ends. Whoever hears
// of it may make the same call again, and must not set off an endless round.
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
        if (!round_->isRunning) run(round_, action);
    }

    // At once, or in the next frame when another one is being told.
    void runOrDefer(Callback<void()> action) {
        if (round_->isRunning)
            runNextFrame(std::move(action));
        else
            run(round_, action);
    }

    // In the next frame, unless this has ended by then.
    void runNextFrame(Callback<void()> action) {
        round_->waiting.push_back(std::move(action));
        if (round_->nextFrame) return;
        round_->nextFrame = Frame::onEach([weak = std::weak_ptr(round_)] {
            std::vector<Callback<void()>> waiting;
            if (const auto round = weak.lock()) {
                round->nextFrame.cancel();
                waiting.swap(round->waiting);
            }
            // Any of them may end the object, and the rest with it.
            for (const auto& each : waiting)
                if (const auto round = weak.lock()) run(round, each);
        });
    }

private:
    struct Round {
        bool isRunning = false;
        std::vector<Callback<void()>> waiting{};
        Subscription nextFrame{};
    };

    // The object may go meanwhile, and its round with it.
    static void run(const std::shared_ptr<Round> round, const Callback<void()>& action) {
        round->isRunning = true;
        action();
        round->isRunning = false;
    }

    std::shared_ptr<Round> round_ = std::make_shared<Round>();
};
