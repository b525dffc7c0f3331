#include "zblibrary/controls/GestureRecognizer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr double kMinSwipeDistance = 30;     // units; a diagonal swipe needs this distance along both axes
constexpr double kMaxSidewaysDistance = 20;  // units; maximum deviation of a horizontal or vertical swipe
constexpr double kMaxTapDistance = 10;

std::optional<Gesture> swipeOf(Point delta) {
    // Returns the direction along one axis: -1, 0 or 1. If the distance is between the two limits, returns
    // nullopt, because the swipe is neither straight nor diagonal.
    const auto directionOf = [](double distance) -> std::optional<int> {
        if (std::abs(distance) >= kMinSwipeDistance) return distance < 0 ? -1 : 1;
        return std::abs(distance) <= kMaxSidewaysDistance ? std::optional(0) : std::nullopt;
    };
    const auto x = directionOf(delta.x), y = directionOf(delta.y);
    if (!x || !y || (*x == 0 && *y == 0)) return std::nullopt;
    static constexpr Gesture kGestures[3][3] = {
        {Gesture::kSwipeUpperLeft, Gesture::kSwipeUp, Gesture::kSwipeUpperRight},
        {Gesture::kSwipeLeft, Gesture::kTap, Gesture::kSwipeRight},
        {Gesture::kSwipeBottomLeft, Gesture::kSwipeDown, Gesture::kSwipeBottomRight}};
    return kGestures[*y + 1][*x + 1];
}

}  // namespace

GestureRecognizer::GestureRecognizer(Params params)
    : parent_(params.parentGroup), group_(params.group), callback_(std::move(params.callback)) {}

void GestureRecognizer::start() {
    if (subscription_ || !parent_) return;
    multitouch_ = Touches::requestMultitouch();
    fingers_.clear();
    subscription_ = parent_->addTouchListener([this](const Touch& touch) {
        handle(touch);
        return true;
    });
}

void GestureRecognizer::stop(bool keepMultitouch) {
    subscription_.cancel();
    for (const std::int64_t touch : std::exchange(touchIds_, {})) Touches::releaseFocus(touch);
    if (!keepMultitouch) multitouch_.cancel();
}

void GestureRecognizer::handle(const Touch& touch) {
    if (touch.phase == Touch::Phase::kBegan) {
        if (!parent_) return;  // the previous listener has removed the parent
        touchIds_.insert(touch.id);
        if (group_ && group_->contentBounds().contains(touch.position)) fingers_[touch.id] = {touch, {}};
        // Set the focus last: the node that loses it may destroy this recognizer.
        return Touches::setFocus(touch.id, *parent_);
    }
    // Ignore touches that began outside the parent. If they also ended outside, this object wouldn't notice,
    // and the gesture would never end.
    const bool hasBegunHere = touchIds_.contains(touch.id);
    if (touch.isOver()) touchIds_.erase(touch.id);
    if (fingers_.empty() || !hasBegunHere) return;
    const Point delta = touch.position - touch.start;
    Finger& finger = fingers_[touch.id];  // also adds fingers on `parent_` that came down outside `group_`
    finger.touch = touch;
    if (!touch.isOver())
        finger.gesture = swipeOf(delta);
    else if (touch.phase == Touch::Phase::kEnded && std::abs(delta.x) <= kMaxTapDistance &&
             std::abs(delta.y) <= kMaxTapDistance)
        finger.gesture = Gesture::kTap;
    else
        finger.gesture.reset();
    reportGesture();
}

void GestureRecognizer::reportGesture() {
    const auto gesture = fingers_.begin()->second.gesture;
    const bool haveSameGesture = gesture && std::ranges::all_of(fingers_, [&](const auto& each) {
                                     return each.second.gesture == gesture;
                                 });
    const bool haveAllEnded =
        std::ranges::all_of(fingers_, [](const auto& each) { return each.second.touch.isOver(); });
    if (!haveSameGesture && !haveAllEnded) return;
    std::vector<Touch> touches;
    for (const auto& [id, finger] : std::exchange(fingers_, {})) touches.push_back(finger.touch);
    if (haveSameGesture) callback_(*gesture, touches);
}
