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
    start_ = Point{insets.left, insets.top} - way;
    end_ = way - Point{insets.right, insets.bottom};
    setValue(0);
}

void PowerBar::start() {
    run(params_.animationTimes, [this] { stop(); });
}

void PowerBar::startWithValue(double value, int ways) {
    run(ways, [this, value] { moveMarker(value, [this] { stop(); }); });
}

void PowerBar::run(int ways, std::function<void()> onArrived) {
    tell(Phase::kStart);
    if (ways <= 0) return onArrived();
    setValue(0);
    const Point way = end_ - start_;
    moving_ = Tween::to(*marker_, {.x = end_.x,
                                   .y = end_.y,
                                   .time = std::hypot(way.x, way.y) / params_.speed,
                                   .loops = ways - 1,
                                   .bounce = true,
                                   .onComplete = std::move(onArrived)});
}

void PowerBar::moveMarker(double value, std::function<void()> onArrived) {
    const Point place = placeOf(value);
    const Point way = place - marker_->position();
    moving_ = Tween::to(*marker_, {.x = place.x,
                                   .y = place.y,
                                   .time = std::hypot(way.x, way.y) / params_.speed,
                                   .onComplete = std::move(onArrived)});
}

void PowerBar::stop() {
    moving_ = {};
    tell(Phase::kStop);
}

void PowerBar::pause() {
    moving_.pause();
    tell(Phase::kPause);
}

void PowerBar::resume() {
    moving_.resume();
    tell(Phase::kResume);
}

void PowerBar::setValue(double value) {
    moving_ = {};
    marker_->moveTo(placeOf(value));
}

double PowerBar::getValue() const {
    const Point way = end_ - start_;
    const Point left = end_ - marker_->position();
    return 100 * std::max(0.0, 1 - std::hypot(left.x, left.y) / std::hypot(way.x, way.y));
}

void PowerBar::tell(Phase phase) const {
    if (const auto listener = onEvent) listener(phase);
}
