// States, what happens on entering and leaving them, and which input leads from one to the next, in a table.
//
// An input that is given while a change of state runs waits for its end and is then looked up in the state
// that is current by that time. So a change is never torn, whatever its callbacks do.
#pragma once

#include <deque>
#include <functional>
#include <map>
#include <stdexcept>
#include <utility>
#include <variant>

template <class State, class Input, class Params = std::monostate>
class ZBStateMachine {
public:
    struct Transition {
        State state;
        std::function<void(const Params&, State from, State to)> onTransition{};
    };
    struct StateRecord {
        std::function<void(const Params&)> onEnter{};
        std::function<void(const Params&)> onExit{};
        std::map<Input, Transition> transitionTable{};
    };
    struct Definition {
        State initialState;
        Params initialParameters{};
        std::map<State, StateRecord> states;
    };

    // Starts in the initial state without entering it.
    explicit ZBStateMachine(Definition definition) : definition_(std::move(definition)) {
        loadState(definition_.initialState);
    }

    const State& state() const { return state_; }

    // An input that the current state has no transition for does nothing.
    void transitionWithInput(const Input& input, const Params& params = {}) {
        queue_.emplace_back(input, params);
        if (inTransition_) return;
        const Busy busy(inTransition_);
        while (!queue_.empty()) {
            const auto [next, nextParams] = std::move(queue_.front());
            queue_.pop_front();
            const auto& table = definition_.states.at(state_).transitionTable;
            if (const auto found = table.find(next); found != table.end())
                setState(found->second.state, found->second.onTransition, nextParams);
        }
    }

    // At once, also from inside a callback.
    void setState(State state, const decltype(Transition::onTransition)& onTransition = {},
                  const Params& params = {}) {
        const State from = state_;
        if (const auto& onExit = definition_.states.at(from).onExit) onExit(params);
        if (onTransition) onTransition(params, from, state);
        loadState(state);
        if (const auto& onEnter = definition_.states.at(state).onEnter) onEnter(params);
    }

    void resetState() { setState(definition_.initialState, {}, definition_.initialParameters); }
    void resetState(const Params& params) { setState(definition_.initialState, {}, params); }

    // Makes a state current without any callback, as when a saved game is restored.
    void loadState(State state) {
        if (!definition_.states.contains(state))
            throw std::logic_error(
                "ERROR : ZBUtil :  loadMachineState - Attempt to transition to nil state.");
        state_ = std::move(state);
    }

private:
    // Ends with the change, also when a callback throws: later inputs must not wait for ever.
    struct Busy {
        explicit Busy(bool& flag) : flag_(flag) { flag_ = true; }
        ~Busy() { flag_ = false; }
        bool& flag_;
    };

    Definition definition_;
    State state_{};
    std::deque<std::pair<Input, Params>> queue_;
    bool inTransition_ = false;
};
