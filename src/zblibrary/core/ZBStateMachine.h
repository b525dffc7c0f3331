// States, what happens on entering and leaving them, and which input leads from one to the next, in a table.
//
// An input that is given while a change of state runs waits for its end and is then looked up in the state
// that is current by that time. So a change is never torn, whatever its callbacks do; they may also end the
// machine with its owner.
#pragma once

#include <deque>
#include <map>
#include <memory>
#include <stdexcept>
#include <utility>
#include <variant>

#include "platform/Callback.h"

template <class State, class Input, class Params = std::monostate>
class ZBStateMachine {
public:
    struct Transition {
        State state;
        Callback<void(const Params&, State from, State to)> onTransition{};
    };
    struct StateRecord {
        Callback<void(const Params&)> onEnter{};
        Callback<void(const Params&)> onExit{};
        std::map<Input, Transition> transitionTable{};
    };
    struct Definition {
        State initialState;
        Params initialParameters{};
        std::map<State, StateRecord> states;
    };

    // Starts in the initial state without entering it.
    explicit ZBStateMachine(Definition definition) : machine_(std::make_shared<Machine>()) {
        machine_->definition = std::move(definition);
        machine_->load(machine_->definition.initialState);
    }
    ZBStateMachine(ZBStateMachine&&) noexcept = default;
    ZBStateMachine& operator=(ZBStateMachine&& other) noexcept {
        std::swap(machine_, other.machine_);
        return *this;
    }
    ~ZBStateMachine() {
        if (machine_) machine_->isDestroyed = true;
    }

    const State& state() const { return machine_->state; }

    // An input that the current state has no transition for does nothing.
    void transitionWithInput(const Input& input, const Params& params = {}) {
        const std::shared_ptr<Machine> machine = machine_;
        machine->queue.emplace_back(input, params);
        if (machine->inTransition) return;
        const ScopedFlag busy(machine->inTransition);
        machine->processQueue();
    }

    // At once, also from inside a callback.
    void setState(State state, const decltype(Transition::onTransition)& onTransition = {},
                  const Params& params = {}) {
        const std::shared_ptr<Machine> machine = machine_;
        if (machine->inTransition) return machine->change(std::move(state), onTransition, params);
        const ScopedFlag busy(machine->inTransition);
        machine->change(std::move(state), onTransition, params);
        machine->processQueue();
    }

    void resetState() { resetState(machine_->definition.initialParameters); }
    void resetState(const Params& params) { setState(machine_->definition.initialState, {}, params); }

    // Makes a state current without any callback, as when a saved game is restored.
    void loadState(State state) { machine_->load(std::move(state)); }

    // Only calls the current state's `onEnter` or `onExit`, such as after `loadState`.
    void enterState(const Params& params = {}) { machine_->enter(params); }
    void exitState(const Params& params = {}) {
        const std::shared_ptr<Machine> machine = machine_;
        machine->exit(params);
    }

private:
    // Ends with the change, also when a callback throws: later inputs must not wait for ever.
    struct ScopedFlag {
        explicit ScopedFlag(bool& flag) : flag_(flag) { flag_ = true; }
        ~ScopedFlag() { flag_ = false; }
        bool& flag_;
    };

    // Outlives its owner while a change runs, so that a callback may end him. The others are then left out.
    struct Machine {
        Definition definition;
        State state{};
        std::deque<std::pair<Input, Params>> queue;
        bool inTransition = false;
        bool isLeaving = false;  // the current state
        bool isDestroyed = false;

        void load(State next) {
            if (!definition.states.contains(next))
                throw std::logic_error(
                    "ERROR : ZBUtil :  loadMachineState - Attempt to transition to nil state.");
            state = std::move(next);
            isLeaving = false;
        }

        void change(State next, const decltype(Transition::onTransition)& onTransition,
                    const Params& params) {
            const State from = state;
            exit(params);
            if (!isDestroyed) call(onTransition, params, from, next);
            if (isDestroyed) return;
            load(next);
            enter(params);
        }

        void enter(const Params& params) { call(definition.states.at(state).onEnter, params); }
        void exit(const Params& params) {
            if (isLeaving) return;  // a state isn't left again while it is being left
            const ScopedFlag leaving(isLeaving);
            call(definition.states.at(state).onExit, params);
        }

        // What a callback throws reaches whoever has changed the state.
        static void call(const auto& callback, const auto&... args) {
            if (callback) callback.orThrow(args...);
        }

        void processQueue() {
            while (!queue.empty() && !isDestroyed) {
                const auto [input, params] = std::move(queue.front());
                queue.pop_front();
                const auto& table = definition.states.at(state).transitionTable;
                if (const auto found = table.find(input); found != table.end())
                    change(found->second.state, found->second.onTransition, params);
            }
        }
    };

    std::shared_ptr<Machine> machine_;
};
