// Delayed and repeated calls. Their clock stops while the game is suspended; see Clock.h.
#pragma once

#include <memory>
#include <utility>

#include "platform/Callback.h"

inline constexpr int kEndlessCount = 0;

// A running timer, cancelled when it is destroyed. A callback may cancel, replace or destroy its own timer.
//
// A timer ticks at most once per frame. If several ticks are due in a long frame, `onTick` is called only
// once, and later ticks keep their original times. A timer that is started by a tick waits at least for the
// next frame.
class [[nodiscard]] Timer {
public:
    struct Params {
        double duration = 0;  // ms between ticks
        int count = 1;        // ticks until it ends, or kEndlessCount
        Callback<void()> onTick;
        // Called after the last tick. Not called if the timer was cancelled before this tick, or if `onTick`
        // has destroyed or replaced the timer.
        Callback<void()> onEnd;
    };

    Timer() = default;
    explicit Timer(Params params);
    Timer(Timer&&) noexcept = default;
    Timer& operator=(Timer&& other) noexcept;
    ~Timer();

    void pause();   // remembers the remaining time of the interval
    void resume();  // the next tick comes after the remaining time
    void cancel();
    bool isRunning() const;
    bool isPaused() const;
    bool isOver() const;  // false until the last callback has returned

    // `pauseAll`, `resumeAll` and `cancelAll` skip ServiceTimers (see below).
    static void pauseAll();
    static void resumeAll();
    static void cancelAll();
    static void advanceAll();  // called by Frame::advance

    // Multiplies all intervals that start from now on: 2 makes timers half as fast.
    static void setIntervalScale(double factor);
    static constexpr double kNormal = 1;
    static constexpr double kFast = 0.5;
    static constexpr double kSlow = 2;

protected:
    Timer(Params params, bool isService);

private:
    struct State;
    struct Queue;
    void release();

    std::shared_ptr<State> state_;
};

// A timer that continues when the game pauses or cancels all timers, for example for the time-out of a
// purchase.
class [[nodiscard]] ServiceTimer : public Timer {
public:
    ServiceTimer() = default;
    explicit ServiceTimer(Params params) : Timer(std::move(params), true) {}
};
