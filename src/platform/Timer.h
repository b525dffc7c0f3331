// Delayed and repeated calls on the frame clock.
#pragma once

#include <memory>
#include <utility>

#include "platform/Callback.h"

inline constexpr int kEndless = 0;

// A running timer, cancelled when it goes out of scope. Ticks on the first frame at or after its time, at
// most once a frame and never inside the call that started it; a timer started by a tick waits for the next
// frame at least. Ticks that a long frame has missed are left out, and the beat goes on. It may be cancelled,
// restarted or destroyed from inside its own callback.
class [[nodiscard]] Timer {
public:
    struct Params {
        double duration = 0;  // ms between ticks
        int count = 1;        // ticks until it ends, or kEndless
        Callback<void()> onTick;
        Callback<void()> onEnd;  // after the last tick; not when cancelled before it
    };

    Timer() = default;
    explicit Timer(Params params);
    Timer(Timer&&) noexcept = default;
    Timer& operator=(Timer&& other) noexcept;
    ~Timer();

    void pause();   // keeps the rest of the current interval
    void resume();  // the next tick comes after that rest
    void cancel();
    bool isRunning() const;
    bool isPaused() const;
    bool isOver() const;  // and its last callback has returned

    // Every timer of the game at once; see ServiceTimer.
    static void pauseAll();
    static void resumeAll();
    static void cancelAll();
    static void advanceAll();  // the frame does this

    // Stretches every interval that begins from now on.
    static void setSpeed(double factor);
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

// For what the library has under way for the player, such as a store that he waits for: it goes on when a
// game pauses or cancels all timers.
class [[nodiscard]] ServiceTimer : public Timer {
public:
    ServiceTimer() = default;
    explicit ServiceTimer(Params params) : Timer(std::move(params), true) {}
};
