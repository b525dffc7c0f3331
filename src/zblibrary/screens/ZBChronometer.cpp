#include "zblibrary/screens/ZBChronometer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Clock.h"

ZBChronometer::ZBChronometer(Params params) : params_(params) { reset(); }

void ZBChronometer::start() {
    if (!timer_.isRunning())
        lastUpdate_ = Clock::frameTimestamp();  // ignores the time while the chronometer was stopped
    timer_ = Timer({.duration = std::abs(params_.tick), .count = kEndlessCount, .onTick = [this] {
                        ++tickCount_;
                        update();
                    }});
}

void ZBChronometer::stop() {
    const bool wasRunning = timer_.isRunning();
    timer_.cancel();
    // If a listener calls `stop` during an update, this frame is already counted.
    if (wasRunning && Clock::frameTimestamp() > lastUpdate_) advance();
}

void ZBChronometer::pause() {
    if (!timer_.isRunning()) return;
    timer_.pause();  // first, because `advance` calls listeners, and they may call `pause` again
    advance();
}

void ZBChronometer::resume() {
    if (!timer_.isPaused()) return;
    lastUpdate_ = Clock::frameTimestamp();
    timer_.resume();
}

void ZBChronometer::reset() {
    tickCount_ = 0;
    elapsedTime_ = 0;
    lastUpdate_ = Clock::frameTimestamp();
    setTime(params_.initialTime);
}

void ZBChronometer::update() {
    if (timer_.isRunning()) advance();
}

void ZBChronometer::advance() {
    const double seconds =
        (Clock::frameTimestamp() - std::exchange(lastUpdate_, Clock::frameTimestamp())) / 1000;
    incrementTime(params_.countdown ? -seconds : seconds);
}

void ZBChronometer::incrementTime(double seconds) {
    elapsedTime_ += std::abs(seconds);
    setTime(time_ + seconds);
}

void ZBChronometer::setTime(double time) {
    time_ = std::clamp(time, params_.minTime, params_.maxTime);
    const bool isUp = params_.countdown ? time <= params_.minTime : time >= params_.maxTime;
    ZBNotification::announce(
        *this, kChronometerEvent,
        {.phase = isUp ? ChronometerEvent::Phase::kTimeUp : ChronometerEvent::Phase::kTimeChanged,
         .target = this,
         .tick = params_.tick,
         .tickCount = tickCount_,
         .time = time_,
         .elapsedTime = elapsedTime_});
}
