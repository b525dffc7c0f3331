// Several buttons at the same position, one per state, for example for a switch or a tab. Only the button of
// the current state is visible. If two buttons have the same state, `setState` shows the later one.
//
//     add<StateButton<bool>>({.states = {{true, {.style = on, .onRelease = turnOff}},
//                                        {false, {.style = off, .onRelease = turnOn}}},
//                             .initialState = isOn})
#pragma once

#include <optional>
#include <ranges>
#include <utility>
#include <vector>

#include "platform/Callback.h"
#include "zblibrary/widgets/ButtonWidget.h"

template <class State>
class StateButton : public AnchoredGroup {
public:
    struct Params {
        std::vector<std::pair<State, ButtonWidget::Params>> states;
        std::optional<State> initialState;  // default: the first state
        Point position;
        // If set, each release shows the next state and then calls this, instead of the button's `onRelease`.
        Callback<void(const State&)> onSwitch;
    };
    explicit StateButton(Params params) : state_(params.initialState.value_or(State{})) {
        moveTo(params.position);
        for (auto& [state, button] : params.states) {
            button.position = {};  // all buttons are at the position of the StateButton
            if (params.onSwitch)
                button.onRelease = [this, onSwitch = params.onSwitch] {
                    goToNextState();
                    onSwitch(currentState());
                };
            buttons_.emplace_back(state, &add<ButtonWidget>(std::move(button)));
        }
        show(0);
        if (params.initialState) setState(*params.initialState);
    }

    void setState(const State& state) {
        for (size_t i = buttons_.size(); i-- > 0;)
            if (buttons_[i].first == state) return show(i);
    }
    void goToNextState() { show(current_ + 1); }
    void goToPreviousState() { show(current_ + buttons_.size() - 1); }

    const State& currentState() const { return state_; }
    ButtonWidget& currentStateButton() const { return *buttons_.at(current_).second; }

    ButtonWidget* getButtonForState(const State& state) const {
        for (const auto& [each, button] : buttons_ | std::views::reverse)
            if (each == state) return button;
        return nullptr;
    }

private:
    void show(size_t index) {
        if (buttons_.empty()) return;
        current_ = index % buttons_.size();
        state_ = buttons_[current_].first;
        for (size_t i = 0; i < buttons_.size(); ++i) buttons_[i].second->visible = i == current_;
    }

    std::vector<std::pair<State, ButtonWidget*>> buttons_;
    size_t current_ = 0;
    State state_;
};
