// How fast a player is: how long after a moment that comes by itself he stops the timer.
//
//     ZBReactionTimer draw({.timegoal = 3000});
//     draw.start();  // "Now!" after three seconds; then he taps, and draw.stop() tells how late
#pragma once

#include "platform/Timer.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/core/ZBStateMachine.h"

class ZBReactionTimer;

// Times in ms on the frame clock.
struct ReactionTimerEvent {
    enum class Phase { kStart, kGoal, kStop };
    Phase phase;
    const ZBReactionTimer* target;
    double startTime;
    double stopTime;      // of the last run, until this one stops
    double reactionTime;  // negative for whoever was too early
};
inline const Notification<ReactionTimerEvent> kReactionTimerEvent{"reactionTimer"};

// What doesn't fit its state does nothing: a paused timer can't be stopped, only resumed or reset.
class ZBReactionTimer : public Referable {
public:
    struct Params {
        double timegoal = 0;    // ms from the start to the goal
        double timeout = 5000;  // ms after the goal, when it stops by itself
    };
    explicit ZBReactionTimer(Params params);

    void start() { machine_.transitionWithInput(Input::kStart); }
    // Before its time. The reaction still counts from the moment that was planned.
    void strikeGoal() { machine_.transitionWithInput(Input::kReachGoal); }
    void stop() { machine_.transitionWithInput(Input::kStop); }
    void pause() { machine_.transitionWithInput(Input::kPause); }  // no pause counts as reaction
    void resume() { machine_.transitionWithInput(Input::kResumeStart); }
    void reset() { machine_.transitionWithInput(Input::kReset); }

    double reactionTime() const { return reactionTime_; }

private:
    enum class State { kStoped, kStarted, kGoal, kStartedPaused, kGoalPaused };
    enum class Input { kStart, kReachGoal, kPause, kResumeStart, kStop, kReset };
    using Machine = ZBStateMachine<State, Input>;

    Machine::Definition definition();
    void onStart();
    void onGoal();
    void onStop();
    void onResume();
    void onReset();
    void announce(ReactionTimerEvent::Phase phase);

    Params params_;
    double startTime_ = 0;
    double stopTime_ = 0;
    double reactionTime_ = 0;
    double pausedTime_ = 0;
    double pauseStartTime_ = 0;
    Timer timer_;  // to the goal, then to the end
    Machine machine_{definition()};
};
