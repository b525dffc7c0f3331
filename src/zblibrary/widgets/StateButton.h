// Several buttons in one place, one for each state: a switch, a tab, a button that can be used up.
//
//     add<StateButton<bool>>({.states = {{true, {.style = on, .onRelease = turnOff}},
//                                        {false, {.style = off, .onRelease = turnOn}}},
//                             .initialState = isOn})
#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "zblibrary/widgets/ButtonWidget.h"

template <class State>
class StateButton : public AnchoredGroup {
public:
    struct Params {
        std::vector<std::pair<State, ButtonWidget::Params>> states;
        State initialState{};
        Point position;
        std::function<void(const State&)> onSwitch;  // a switch: each release goes on to the next state
    };
    explicit StateButton(Params params) {
        moveTo(params.position);
        for (auto& [state, button] : params.states) {
            button.position = {};  // all lie in one place
            if (params.onSwitch)
                button.onRelease = [this, onSwitch = params.onSwitch] {
                    goToNextState();
                    onSwitch(currentState());
                };
            buttons_.emplace_back(state, &add<ButtonWidget>(std::move(button)));
        }
        show(0);
        setState(params.initialState);
    }

    // An unknown state changes nothing.
    void setState(const State& state) {
        for (size_t i = 0; i < buttons_.size(); ++i)
            if (buttons_[i].first == state) return show(i);
    }
    void goToNextState() { show((current_ + 1) % buttons_.size()); }
    void goToPreviousState() { show((current_ + buttons_.size() - 1) % buttons_.size()); }

    const State& currentState() const { return buttons_[current_].first; }
    ButtonWidget& currentStateButton() const { return *buttons_[current_].second; }

    // Null for an unknown state.
    ButtonWidget* getButtonForState(const State& state) const {
        for (const auto& [each, button] : buttons_)
            if (each == state) return button;
        return nullptr;
    }

private:
    void show(size_t index) {
        current_ = index;
        for (size_t i = 0; i < buttons_.size(); ++i) buttons_[i].second->visible = i == index;
    }

    std::vector<std::pair<State, ButtonWidget*>> buttons_;
    size_t current_ = 0;
};
