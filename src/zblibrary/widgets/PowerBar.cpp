#include "zblibrary/widgets/PowerBar.h"

#include <algorithm>
#include <cmath>
#include <utility>

PowerBar::PowerBar(const Params& params) : params_(params) {
    moveTo(params.position);
    const Image& bar = add<Image>(params.backgroundImage);
    marker_ = &add<Image>(params.markerImage);
    const auto halfLength = [](double length, double direction) {
        return direction == 0 ? 0 : std::copysign(length / 2, direction);
    };
    const Point centerToEnd{halfLength(bar.width(), params.orientation.x),
                            halfLength(bar.height(), params.orientation.y)};
    const Insets& insets = params.markerInsets;
    start_ = bar.position() + Point{insets.left, insets.top} - centerToEnd;
    end_ = bar.position() + centerToEnd - Point{insets.right, insets.bottom};
    setValue(0);
}

void PowerBar::start(std::optional<int> finalCount, std::optional<double> finalValue) {
    run(params_.animationTimes, 100, finalCount, finalValue);
    announce(Phase::kStart);
}

void PowerBar::startWithValue(double value, int passes) { start(params_.animationTimes - passes, value); }

void PowerBar::run(int remainingPasses, double targetValue, std::optional<int> finalCount,
                   std::optional<double> finalValue) {
    if (remainingPasses == finalCount && finalValue)
        return animateMarker(getMarkerPositionForValue(*finalValue), [this] { stop(); });
    if (remainingPasses == finalCount || remainingPasses <= 0) return stop();
    animateMarker(getMarkerPositionForValue(targetValue),
                  [=, this] { run(remainingPasses - 1, 100 - targetValue, finalCount, finalValue); });
}

void PowerBar::animateMarker(Point position, Callback<void()> onComplete) {
    const Point delta = position - marker_->position();
    tween_ = Tween::to(*marker_, {.x = position.x,
                                  .y = position.y,
                                  .time = std::hypot(delta.x, delta.y) / params_.speed,
                                  .completesOnCancelAll = true,
                                  .onComplete = std::move(onComplete)});
}

void PowerBar::stop() {
    tween_ = {};
    stopGuard_.runUnlessBusy([this] { announce(Phase::kStop); });
}

void PowerBar::pause() {
    tween_.pause();
    announce(Phase::kPause);
}

void PowerBar::resume() {
    tween_.resume();
    announce(Phase::kResume);
}

void PowerBar::setValue(double value) { marker_->moveTo(getMarkerPositionForValue(value)); }

double PowerBar::getValue() const {
    const Point range = end_ - start_;
    const Point remaining = end_ - marker_->position();
    return 100 * std::max(0.0, 1 - std::hypot(remaining.x, remaining.y) / std::hypot(range.x, range.y));
}

void PowerBar::announce(Phase phase) {
    const WeakRef<PowerBar> self(this);
    onEvent(phase);
    if (self) ZBNotification::announce(*this, kPowerBar, {*this, phase, getValue()});
}
