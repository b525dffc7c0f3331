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

constexpr double kStep = 1 / 1024.0;  // ms

double durationFor(double framesPerSecond) { return std::ceil(1000 / framesPerSecond / kStep) * kStep; }

double frameDuration = durationFor(30);
double frameClock = 0;
Callback<double()> wallClock;
Listeners<> eachFrame;
std::vector<Callback<void()>> leftForTheEnd;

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
    frameClock += std::round(ms / kStep) * kStep;
    Timer::advanceAll();
    Tween::advanceAll();
    eachFrame.emit();
    // An action may add others, for example when it starts a new scene. They run in the same frame.
    do {
        const auto last = std::exchange(leftForTheEnd, {});  // also keeps the removed nodes alive
        for (const auto& action : last) action();
        Tween::cancelForRemovedNodes();
    } while (!leftForTheEnd.empty());
}

void advanceFor(double ms) {
    for (double rest = ms; rest > 0; rest -= duration()) advance(std::min(rest, duration()));
}

Subscription onEach(Callback<void()> listener) { return eachFrame.add(std::move(listener)); }

void atEnd(Callback<void()> action) { leftForTheEnd.push_back(std::move(action)); }

}  // namespace Frame
