// Measures the player's reaction time: from kGoal, the signal to react, until the game calls `stop`.
//
//     ZBReactionTimer draw({.timegoal = 3000});
//     draw.start();  // announces kGoal after 3 s; call draw.stop() when the player taps
#pragma once

#include "platform/Timer.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/core/ZBStateMachine.h"

class ZBReactionTimer;

// All times are in ms. `startTime` and `stopTime` are times on the frame clock.
struct ReactionTimerEvent {
    enum class Phase { kStart, kGoal, kStop };
    Phase phase;
    const ZBReactionTimer* target;
    double startTime;
    // In kStart and kGoal events, the next two values are from the previous measurement.
    double stopTime;
    double reactionTime;  // negative if the player was too early
};
inline const Notification<ReactionTimerEvent> kReactionTimerEvent{"reactionTimer"};

// Ignores calls that don't fit the state of the timer. For example, a paused timer can't be stopped, only
// resumed or reset.
class ZBReactionTimer : public Referable {
public:
    struct Params {
        double timegoal = 0;    // ms from `start` until kGoal, the signal to react
        double timeout = 5000;  // ms from kGoal until the timer stops automatically
    };
    explicit ZBReactionTimer(Params params);

    void start() { machine_.transitionWithInput(Input::kStart); }
    // Sends kGoal, the signal to react, now instead of at the end of `timegoal`. The reaction time still
    // counts from the end of `timegoal`, so it can be negative.
    void strikeGoal() { machine_.transitionWithInput(Input::kReachGoal); }
    void stop() { machine_.transitionWithInput(Input::kStop); }
    void pause() { machine_.transitionWithInput(Input::kPause); }  // pauses don't count as reaction time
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
    Timer timer_;  // runs for `timegoal`, and then for `timeout`
    Machine machine_{definition()};
};
