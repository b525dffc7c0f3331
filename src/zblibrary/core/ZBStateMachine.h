// A state machine. A table defines the states, their callbacks, and which input leads to which state.
//
// An input during a transition waits until the transition ends. Then it is handled in the state that is
// current at that time. Callbacks may destroy the state machine.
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

    // Starts in the initial state without calling its `onEnter`.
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

    // Does nothing if the current state has no transition for this input.
    void transitionWithInput(const Input& input, const Params& params = {}) {
        const std::shared_ptr<Machine> machine = machine_;
        machine->queue.emplace_back(input, params);
        if (machine->inTransition) return;
        const ScopedFlag busy(machine->inTransition);
        machine->processQueue();
    }

    // Changes the state immediately. Don't call this function in `onExit` or `onTransition`: the running
    // transition would then replace the new state.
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

    // Sets the state without any callbacks, for example when a saved game is restored.
    void loadState(State state) { machine_->load(std::move(state)); }

    // These functions call `onEnter` or `onExit` of the current state without changing the state, for example
    // after `loadState`.
    void enterState(const Params& params = {}) { machine_->enter(params); }
    void exitState(const Params& params = {}) {
        const std::shared_ptr<Machine> machine = machine_;
        machine->exit(params);
    }

private:
    // Sets a flag, and resets it even if a callback throws. If `inTransition` stayed true, later inputs would
    // only be queued.
    struct ScopedFlag {
        explicit ScopedFlag(bool& flag) : flag_(flag) { flag_ = true; }
        ~ScopedFlag() { flag_ = false; }
        bool& flag_;
    };

    // Shared, so that it exists until the running transition ends, even if a callback destroys the
    // ZBStateMachine. The remaining callbacks are then skipped.
    struct Machine {
        Definition definition;
        State state{};
        std::deque<std::pair<Input, Params>> queue;
        bool inTransition = false;
        bool isLeaving = false;  // `onExit` of the current state is running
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
            if (isLeaving) return;  // called by `onExit` itself, for example through `setState`
            const ScopedFlag leaving(isLeaving);
            call(definition.states.at(state).onExit, params);
        }

        // If a callback throws, the caller of `setState` or `transitionWithInput` receives the exception.
        static void call(const auto& callback, const auto&... args) {
            if (callback) callback.callOrThrow(args...);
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
