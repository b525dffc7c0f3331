#include "zblibrary/widgets/TimedButton.h"

#include <utility>

#include "platform/Mask.h"

namespace {

int signOf(double value) { return (value > 0) - (value < 0); }

}  // namespace

TimedButton::TimedButton(Params params)
    : final_(params.fillFinalOffset),
      delayTime_(params.delayTime),
      button_(add<StateButton<bool>>({.states = {{true, std::move(params.enabledButtonParams)},
                                                 {false, std::move(params.disabledButtonParams)}},
                                      .initialState = true})),
      fillGroup_(add<Group>()),
      image_(fillGroup_.add<Image>(params.fillImage)) {
    moveTo(params.position);
    if (!params.fillMask.empty()) fillGroup_.mask = Mask::load(params.fillMask);
    fillGroup_.moveTo(params.fillOffset);
    initial_ = params.fillInitialOffset - Point{image_.width() * signOf(params.orientation.x),
                                                image_.height() * signOf(params.orientation.y)};
    restore();
}

void TimedButton::delay() {
    if (!isEnabled()) return;
    button_.setState(false);
    fillGroup_.visible = true;
    image_.moveTo(initial_);
    fillTween_ = Tween::to(
        image_, {.x = final_.x, .y = final_.y, .time = delayTime_, .onStop = [this] { restore(); }});
}

void TimedButton::restore() {
    fillTween_ = {};
    button_.setState(true);
    fillGroup_.visible = false;
}
