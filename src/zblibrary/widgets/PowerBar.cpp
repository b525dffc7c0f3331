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
    tell(Phase::kStart);
}

void PowerBar::startWithValue(double value, int ways) { start(params_.animationTimes - ways, value); }

void PowerBar::run(int left, double towards, std::optional<int> finalCount,
                   std::optional<double> finalValue) {
    if (left == finalCount && finalValue)
        return animateMarker(getMarkerPositionForValue(*finalValue), [this] { stop(); });
    if (left == finalCount || left <= 0) return stop();
    animateMarker(getMarkerPositionForValue(towards),
                  [=, this] { run(left - 1, 100 - towards, finalCount, finalValue); });
}

void PowerBar::animateMarker(Point place, Callback<void()> onComplete) {
    const Point way = place - marker_->position();
    moving_ = Tween::to(*marker_, {.x = place.x,
                                   .y = place.y,
                                   .time = std::hypot(way.x, way.y) / params_.speed,
                                   .arrives = true,
                                   .onComplete = std::move(onComplete)});
}

void PowerBar::stop() {
    moving_ = {};
    stopping_.once([this] { tell(Phase::kStop); });
}

void PowerBar::pause() {
    moving_.pause();
    tell(Phase::kPause);
}

void PowerBar::resume() {
    moving_.resume();
    tell(Phase::kResume);
}

void PowerBar::setValue(double value) { marker_->moveTo(getMarkerPositionForValue(value)); }

double PowerBar::getValue() const {
    const Point way = end_ - start_;
    const Point left = end_ - marker_->position();
    return 100 * std::max(0.0, 1 - std::hypot(left.x, left.y) / std::hypot(way.x, way.y));
}

void PowerBar::tell(Phase phase) {
    const Ref<PowerBar> self(this);
    onEvent(phase);
    if (self) ZBNotification::announce(*this, kPowerBar, {*this, phase, getValue()});
}
