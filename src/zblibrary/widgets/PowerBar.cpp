#include "zblibrary/widgets/PowerBar.h"

#include <algorithm>
#include <cmath>
#include <utility>

PowerBar::PowerBar(const Params& params) : params_(params) {
    moveTo(params.position);
    const Image& bar = add<Image>(params.backgroundImage);
    marker_ = &add<Image>(params.markerImage);
    const auto half = [](double length, double direction) {
        return direction == 0 ? 0 : std::copysign(length / 2, direction);
    };
    const Point way{half(bar.width(), params.orientation.x), half(bar.height(), params.orientation.y)};
    const Insets& insets = params.markerInsets;
    start_ = bar.position() + Point{insets.left, insets.top} - way;
    end_ = bar.position() + way - Point{insets.right, insets.bottom};
    setValue(0);
}

void PowerBar::start(std::optional<int> finalCount, std::optional<double> finalValue) {
    run(params_.animationTimes, 100, finalCount, finalValue);
    announce(Phase::kStart);
}

void PowerBar::startWithValue(double value, int passes) { start(params_.animationTimes - passes, value); }

void PowerBar::run(int remainingPasses, double towards, std::optional<int> finalCount,
                   std::optional<double> finalValue) {
    if (remainingPasses == finalCount && finalValue)
        return animateMarker(getMarkerPositionForValue(*finalValue), [this] { stop(); });
    if (remainingPasses == finalCount || remainingPasses <= 0) return stop();
    animateMarker(getMarkerPositionForValue(towards),
                  [=, this] { run(remainingPasses - 1, 100 - towards, finalCount, finalValue); });
}

void PowerBar::animateMarker(Point position, Callback<void()> onComplete) {
    const Point way = position - marker_->position();
    moving_ = Tween::to(*marker_, {.x = position.x,
                                   .y = position.y,
                                   .time = std::hypot(way.x, way.y) / params_.speed,
                                   .completesOnCancelAll = true,
                                   .onComplete = std::move(onComplete)});
}

void PowerBar::stop() {
    moving_ = {};
    stopGuard_.runUnlessBusy([this] { announce(Phase::kStop); });
}

void PowerBar::pause() {
    moving_.pause();
    announce(Phase::kPause);
}

void PowerBar::resume() {
    moving_.resume();
    announce(Phase::kResume);
}

void PowerBar::setValue(double value) { marker_->moveTo(getMarkerPositionForValue(value)); }

double PowerBar::getValue() const {
    const Point way = end_ - start_;
    const Point left = end_ - marker_->position();
    return 100 * std::max(0.0, 1 - std::hypot(left.x, left.y) / std::hypot(way.x, way.y));
}

void PowerBar::announce(Phase phase) {
    const WeakRef<PowerBar> self(this);
    onEvent(phase);
    if (self) ZBNotification::announce(*this, kPowerBar, {*this, phase, getValue()});
}
