// An image that shows another frame in each state, for example a full or an empty star.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "platform/Sprite.h"

template <class State>
class StateImage : public Sprite {
public:
    struct Params {
        std::string image;
        std::vector<std::pair<State, std::string>> states;  // each state and the name of its frame
        State initialState{};
        Point position;
    };
    explicit StateImage(const Params& params)
        : Sprite({params.image, {{.frames = frames(params)}}, params.position}) {
        for (const auto& [state, frame] : params.states)
            if (sheet().numberOf(frame)) states_.push_back(state);
        setImageState(params.initialState);
    }

    void setImageState(const State& state) {
        for (size_t i = 0; i < states_.size(); ++i)
            if (states_[i] == state) {
                state_ = state;
                setFrame(static_cast<int>(i) + 1);
            }
    }
    const State& imageState() const { return state_; }

private:
    static std::vector<int> frames(const Params& params) {
        std::vector<std::string> names;
        for (const auto& [state, frame] : params.states) names.push_back(frame);
        return Sheet::load(params.image)->numbersOf(names);
    }

    std::vector<State> states_;
    State state_{};
};
