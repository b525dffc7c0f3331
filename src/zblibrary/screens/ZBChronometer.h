// Counts seconds up or down between two limits, and sends an event at every tick.
//
//     ZBChronometer left({.countdown = true, .initialTime = 60, .maxTime = 60});
//     left.start();
#pragma once

#include <limits>

#include "platform/Timer.h"
#include "zblibrary/core/ZBNotification.h"

class ZBChronometer;

struct ChronometerEvent {
    enum class Phase { kTimeChanged, kTimeUp };
    Phase phase;
    const ZBChronometer* target;
    double tick;  // ms between two ticks
    int tickCount;
    double time;         // s; falls if `countdown` is set
    double elapsedTime;  // s; rises until `reset`
};
inline const Notification<ChronometerEvent> kChronometerEvent{"chronometer"};

// Measures the time with the frame clock, not by counting ticks. At the limit the time stops, but every
// further tick sends kTimeUp again until the chronometer is stopped.
class ZBChronometer : public Referable {
public:
    struct Params {
        double tick = 1000;  // ms between two ticks
        bool countdown = false;
        double initialTime = 0;  // s
        double minTime = 0;
        double maxTime = std::numeric_limits<double>::infinity();
    };
    explicit ZBChronometer(Params params);  // sends an event with the initial time, but doesn't start

    void start();
    void stop();
    void pause();
    void resume();
    void reset();
    void update();  // updates `time` without waiting for the next tick; no effect if the timer isn't running

    void setTime(double time);
    void increaseTime(double seconds) { incrementTime(seconds); }
    void decreaseTime(double seconds) { incrementTime(-seconds); }

    double time() const { return time_; }

    // Seconds that the chronometer has run since the last reset. `increaseTime(5)` and `decreaseTime(5)` both
    // raise this value by 5; `setTime` doesn't change it.
    double elapsedTime() const { return elapsedTime_; }
    int tickCount() const { return tickCount_; }
    bool isPaused() const { return timer_.isPaused(); }
    bool isStoped() const { return !timer_.isRunning() && !timer_.isPaused(); }

private:
    void advance();  // counts the time since the last update
    void incrementTime(double seconds);

    Params params_;
    double time_ = 0;
    double elapsedTime_ = 0;
    int tickCount_ = 0;
    double lastUpdate_ = 0;  // ms, frame clock
    Timer timer_;
};
