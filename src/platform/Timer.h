// Delayed and repeated calls on the frame clock.
#pragma once

#include <functional>
#include <memory>

inline constexpr int kEndless = 0;

// A running timer, cancelled when it goes out of scope. Ticks on the first frame at or after its time, never
// inside the call that started it; a timer started by a tick waits for the next frame at least. It may be
// cancelled, restarted or destroyed from inside its own callback.
class [[nodiscard]] Timer {
public:
    struct Params {
        double duration = 0;  // ms between ticks
        int count = 1;        // ticks until it ends, or kEndless
        std::function<void()> onTick;
        std::function<void()> onEnd;  // after the last tick; not when cancelled
    };

    Timer() = default;
    explicit Timer(Params params);
    Timer(Timer&&) noexcept;
    Timer& operator=(Timer&&) noexcept;
    ~Timer();

    void pause();   // keeps the rest of the current interval
    void resume();  // the next tick comes after that rest
    void cancel();
    bool isRunning() const;
    bool isPaused() const;

private:
    struct State;
    std::shared_ptr<State> state_;
};
