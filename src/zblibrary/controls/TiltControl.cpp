#include "zblibrary/controls/TiltControl.h"

#include <algorithm>
#include <utility>

TiltControl::TiltControl(Params params) : params_(std::move(params)) {
    if (!params_.bounds) params_.bounds = Screen::geometry().visible;
    const auto& supported = params_.supportedOrientations;
    const Orientation now = Accelerometer::orientation();
    if (!supported.empty()) setOrientation(std::ranges::count(supported, now) ? now : supported.front());
    initialize();
    Accelerometer::setFrequency(params_.frequency);
}

void TiltControl::activate() {
    readings_ = Accelerometer::onReading([this](const auto& reading) { handle(reading); });
    turns_ =
        Accelerometer::onOrientationChange([this](Orientation orientation) { setOrientation(orientation); });
}

void TiltControl::deactivate() {
    readings_.cancel();
    turns_.cancel();
}

void TiltControl::calibrate() { offset_ = {last_.gravity * -1, last_.instant * -1}; }

void TiltControl::setOrientation(Orientation orientation) {
    if (orientation == Orientation::kOther || !std::ranges::count(params_.supportedOrientations, orientation))
        return;
    areAxesExchanged_ =
        orientation == Orientation::kLandscapeLeft || orientation == Orientation::kLandscapeRight;
    const bool isTurned =
        orientation == Orientation::kPortraitUpsideDown || orientation == Orientation::kLandscapeRight;
    sign_ = isTurned ? -1 : 1;
}

void TiltControl::handle(const Accelerometer::Reading& reading) {
    const auto mapped = [&](Point p) { return areAxesExchanged_ ? Point{p.y, p.x} : p; };
    // A screen's y grows downwards.
    const auto scaled = [&](Point p) {
        return Point{sign_ * params_.acceleration.x * p.x, -sign_ * params_.acceleration.y * p.y};
    };
    last_ = {mapped(reading.gravity), mapped(reading.instant)};
    const Point steep = scaled(last_.gravity + offset_.gravity);
    const Point gravity{std::clamp(steep.x, params_.gravityMin.x, params_.gravityMax.x),
                        std::clamp(steep.y, params_.gravityMin.y, params_.gravityMax.y)};
    const Point instant = scaled(last_.instant + offset_.instant);
    total_ = total_ + instant;
    const Rect& bounds = *params_.bounds;
    const Point middle = bounds.center();
    position_ = {std::clamp(middle.x + params_.gravityScale.x * gravity.x * bounds.width / 2, bounds.x,
                            bounds.right()),
                 std::clamp(middle.y + params_.gravityScale.y * gravity.y * bounds.height / 2, bounds.y,
                            bounds.bottom())};
    ZBNotification::announce(
        kAccelerometerControl,
        {.position = position_, .gravity = gravity, .instant = instant, .total = total_});
}
