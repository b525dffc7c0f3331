#include "platform/Frame.h"

#include <chrono>
#include <cmath>
#include <utility>
#include <vector>

#include "platform/Checked.h"
#include "platform/Clock.h"
#include "platform/Timer.h"
#include "platform/Tween.h"

namespace {

constexpr double kClockStep = 1 / 1024.0;  // ms; a power of two, to avoid rounding errors in sums

double durationFor(double framesPerSecond) {
    return std::ceil(1000 / framesPerSecond / kClockStep) * kClockStep;
}

double frameDuration = durationFor(30);
double frameClock = 0;
Callback<double()> wallClock;
Listeners<> frameListeners;
std::vector<Callback<void()>> endActions;

}  // namespace

namespace Clock {

double frameTimestamp() { return frameClock; }

double wallTime() {
    if (wallClock) return wallClock();
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

void replaceWallTime(Callback<double()> source) { wallClock = std::move(source); }

}  // namespace Clock

namespace Frame {

double duration() { return frameDuration; }
void setRate(double framesPerSecond) {
    frameDuration = durationFor(checked(framesPerSecond, "Frame: framesPerSecond", 1, 1000));
}

void advance(double ms) {
    frameClock += std::round(ms / kClockStep) * kClockStep;
    Timer::advanceAll();
    Tween::advanceAll();
    frameListeners.emit();
    // An action may add more actions, for example when it starts a new scene. These run in the same frame.
    do {
        // Don't destroy the actions before the tweens are cancelled. The actions own the removed nodes, and
        // the callbacks of the tweens may still use these.
        const auto actions = std::exchange(endActions, {});
        for (const auto& action : actions) action();
        Tween::cancelForRemovedNodes();
    } while (!endActions.empty());
}

void advanceFor(double ms) {
    for (double remaining = ms; remaining > 0; remaining -= duration())
        advance(std::min(remaining, duration()));
}

Subscription onEach(Callback<void()> listener) { return frameListeners.add(std::move(listener)); }

void atEnd(Callback<void()> action) { endActions.push_back(std::move(action)); }

}  // namespace Frame
