#include "zblibrary/controls/TiltControl.h"

#include <algorithm>
#include <utility>

TiltControl::TiltControl(Params params) : params_(std::move(params)) {
    if (!params_.bounds) params_.bounds = Screen::geometry().visible;
    const auto& supported = params_.supportedOrientations;
    const Orientation current = Accelerometer::orientation();
    if (!supported.empty())
        setOrientation(std::ranges::count(supported, current) ? current : supported.front());
    initialize();
    Accelerometer::setFrequency(params_.frequency);
}

void TiltControl::activate() {
    readingSubscription_ = Accelerometer::onReading([this](const auto& reading) { handle(reading); });
    orientationSubscription_ =
        Accelerometer::onOrientationChange([this](Orientation orientation) { setOrientation(orientation); });
}

void TiltControl::deactivate() {
    readingSubscription_.cancel();
    orientationSubscription_.cancel();
}

void TiltControl::calibrate() { offset_ = {lastReading_.gravity * -1, lastReading_.instant * -1}; }

void TiltControl::setOrientation(Orientation orientation) {
    if (orientation == Orientation::kOther || !std::ranges::count(params_.supportedOrientations, orientation))
        return;
    areAxesSwapped_ =
        orientation == Orientation::kLandscapeLeft || orientation == Orientation::kLandscapeRight;
    const bool isReversed =
        orientation == Orientation::kPortraitUpsideDown || orientation == Orientation::kLandscapeRight;
    sign_ = isReversed ? -1 : 1;
}

void TiltControl::handle(const Accelerometer::Reading& reading) {
    const auto mapped = [&](Point p) { return areAxesSwapped_ ? Point{p.y, p.x} : p; };
    // y is negated: in portrait, the y axis of the sensor points up and that of the screen points down.
    const auto scaled = [&](Point p) {
        return Point{sign_ * params_.acceleration.x * p.x, -sign_ * params_.acceleration.y * p.y};
    };
    lastReading_ = {mapped(reading.gravity), mapped(reading.instant)};
    const Point tilt = scaled(lastReading_.gravity + offset_.gravity);
    const Point gravity{std::clamp(tilt.x, params_.gravityMin.x, params_.gravityMax.x),
                        std::clamp(tilt.y, params_.gravityMin.y, params_.gravityMax.y)};
    const Point instant = scaled(lastReading_.instant + offset_.instant);
    total_ = total_ + instant;
    const Rect& bounds = *params_.bounds;
    const Point center = bounds.center();
    position_ = {std::clamp(center.x + params_.gravityScale.x * gravity.x * bounds.width / 2, bounds.x,
                            bounds.right()),
                 std::clamp(center.y + params_.gravityScale.y * gravity.y * bounds.height / 2, bounds.y,
                            bounds.bottom())};
    ZBNotification::announce(
        kAccelerometerControl,
        {.position = position_, .gravity = gravity, .instant = instant, .total = total_});
}
