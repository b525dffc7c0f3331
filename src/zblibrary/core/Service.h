// Helpers for services. A service is a namespace with the functions `start` and `stop`, such as ZBAudio.
#pragma once

#include <optional>
#include <ranges>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "platform/Callback.h"

// Holds the state of a service between `start` and `stop`. Like std::optional, but access before `emplace`
// throws an error with the name of the service.
template <class State>
class Service {
public:
    constexpr explicit Service(const char* name) : name_(name) {}

    template <class... Args>
    State& emplace(Args&&... args) {
        return state_.emplace(std::forward<Args>(args)...);
    }
    void reset() { state_.reset(); }

    explicit operator bool() const { return state_.has_value(); }
    State& operator*() { return checkedState(); }
    State* operator->() { return &checkedState(); }

private:
    State& checkedState() {
        if (!state_) throw std::logic_error(std::string(name_) + " was used before it was started");
        return *state_;
    }

    const char* name_;
    std::optional<State> state_;
};

// Stops services in the reverse order of their start, because a service may use those that started before it.
class RunningServices {
public:
    template <class Start>
    void start(Start&& start, Callback<void()> stop) {
        start();
        stopCallbacks_.push_back(std::move(stop));
    }

    void stopAll() {
        for (const auto& stop : std::exchange(stopCallbacks_, {}) | std::views::reverse) stop();
    }

private:
    std::vector<Callback<void()>> stopCallbacks_;
};
