// Counts seconds up or down between limits, and tells of every tick.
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
    double tick;  // ms
    int tickCount;
    double time;  // s
    double elapsedTime;
};
inline const Notification<ChronometerEvent> kChronometerEvent{"chronometer"};

// The time follows the frame clock, not the number of ticks. At its limit it stands, and every further tick
// tells of it again until the chronometer is stopped.
class ZBChronometer : public Referable {
public:
    struct Params {
        double tick = 1000;  // ms
        bool countdown = false;
        double initialTime = 0;  // s
        double minTime = 0;
        double maxTime = std::numeric_limits<double>::infinity();
    };
    explicit ZBChronometer(Params params);  // stopped; tells its time at once

    void start();
    void stop();
    void pause();
    void resume();
    void reset();
    void update();  // brings the time up to date between two ticks, while it runs

    void setTime(double time);
    void increaseTime(double seconds) { incrementTime(seconds); }
    void decreaseTime(double seconds) { incrementTime(-seconds); }

    double time() const { return time_; }
    double elapsedTime() const { return elapsedTime_; }  // counted since the last reset
    int tickCount() const { return tickCount_; }
    bool isPaused() const { return timer_.isPaused(); }
    bool isStoped() const { return !timer_.isRunning() && !timer_.isPaused(); }

private:
    void advance();  // what has passed since the last time
    void incrementTime(double seconds);

    Params params_;
    double time_ = 0;
    double elapsedTime_ = 0;
    int tickCount_ = 0;
    double lastUpdate_ = 0;  // frame clock, at the last update
    Timer timer_;
};
