#include "zblibrary/progress/ZBReactionTimer.h"

#include "platform/Clock.h"

ZBReactionTimer::ZBReactionTimer(Params params) : params_(params) {}

ZBReactionTimer::Machine::Definition ZBReactionTimer::definition() {
    const auto to = [this](State state, void (ZBReactionTimer::*action)()) {
        return Machine::Transition{state, [this, action](auto&, State, State) { (this->*action)(); }};
    };
    const auto pauseIn = [this](State state) {
        return Machine::Transition{state, [this](auto&, State, State) {
                                       pauseStartTime_ = Clock::frameTimestamp();
                                       timer_.pause();
                                   }};
    };
    const auto reset = to(State::kStoped, &ZBReactionTimer::onReset);
    const auto stop = to(State::kStoped, &ZBReactionTimer::onStop);
    const auto makeState = [&](std::map<Input, Machine::Transition> table) {
        table.emplace(Input::kReset, reset);
        return Machine::StateRecord{.transitionTable = std::move(table)};
    };
    return {
        .initialState = State::kStoped,
        .states = {
            {State::kStoped, makeState({{Input::kStart, to(State::kStarted, &ZBReactionTimer::onStart)}})},
            {State::kStarted, makeState({{Input::kPause, pauseIn(State::kStartedPaused)},
                                         {Input::kReachGoal, to(State::kGoal, &ZBReactionTimer::onGoal)},
                                         {Input::kStop, stop}})},
            {State::kGoal, makeState({{Input::kPause, pauseIn(State::kGoalPaused)}, {Input::kStop, stop}})},
            {State::kStartedPaused,
             makeState({{Input::kResumeStart, to(State::kStarted, &ZBReactionTimer::onResume)}})},
            {State::kGoalPaused,
             makeState({{Input::kResumeStart, to(State::kGoal, &ZBReactionTimer::onResume)}})},
        }};
}

void ZBReactionTimer::onStart() {
    startTime_ = Clock::frameTimestamp();
    pausedTime_ = 0;
    timer_ = Timer({.duration = params_.timegoal, .onTick = [this] { strikeGoal(); }});
    announce(ReactionTimerEvent::Phase::kStart);
}

void ZBReactionTimer::onGoal() {
    timer_ = Timer({.duration = params_.timeout, .onTick = [this] { stop(); }});
    announce(ReactionTimerEvent::Phase::kGoal);
}

void ZBReactionTimer::onStop() {
    timer_.cancel();
    stopTime_ = Clock::frameTimestamp();
    reactionTime_ = stopTime_ - (startTime_ + params_.timegoal + pausedTime_);
    announce(ReactionTimerEvent::Phase::kStop);
}

void ZBReactionTimer::onResume() {
    pausedTime_ += Clock::frameTimestamp() - pauseStartTime_;
    timer_.resume();
}

void ZBReactionTimer::onReset() {
    timer_.cancel();
    startTime_ = stopTime_ = reactionTime_ = pausedTime_ = 0;
}

void ZBReactionTimer::announce(ReactionTimerEvent::Phase phase) {
    ZBNotification::announce(*this, kReactionTimerEvent, {phase, this, startTime_, stopTime_, reactionTime_});
}
