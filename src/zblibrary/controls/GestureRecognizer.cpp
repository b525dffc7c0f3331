#include "zblibrary/controls/GestureRecognizer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr double kSwipe = 30;     // units in a direction that counts
constexpr double kStraight = 20;  // and at most beside a straight one
constexpr double kTap = 10;

std::optional<Gesture> swipeOf(Point way) {
    // -1, 0 or 1 along an axis; nothing between the straight and the slanting ones.
    const auto along = [](double distance) -> std::optional<int> {
        if (std::abs(distance) >= kSwipe) return distance < 0 ? -1 : 1;
        return std::abs(distance) <= kStraight ? std::optional(0) : std::nullopt;
    };
    const auto x = along(way.x), y = along(way.y);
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
    if (listening_ || !parent_) return;
    severalFingers_ = Touches::requestMultitouch();
    fingers_.clear();
    listening_ = parent_->addTouchListener([this](const Touch& touch) {
        handle(touch);
        return true;
    });
}

void GestureRecognizer::stop(bool keepMultitouch) {
    listening_.cancel();
    for (const std::int64_t touch : std::exchange(touches_, {})) Touches::releaseFocus(touch);
    if (!keepMultitouch) severalFingers_.cancel();
}

void GestureRecognizer::handle(const Touch& touch) {
    if (touch.phase == Touch::Phase::kBegan) {
        touches_.insert(touch.id);
        if (group_ && group_->contentBounds().contains(touch.position)) fingers_[touch.id] = {touch, {}};
        return Touches::setFocus(touch.id, *parent_);  // last: who loses the touch may end the recognizer
    }
    // A finger that came down elsewhere may end there, too, and nobody here would hear of it.
    const bool hasBegunHere = touches_.contains(touch.id);
    if (touch.isOver()) touches_.erase(touch.id);
    if (fingers_.empty() || !hasBegunHere) return;
    const Point way = touch.position - touch.start;
    Finger& finger = fingers_[touch.id];  // one from beside the group joins in
    finger.touch = touch;
    if (!touch.isOver())
        finger.gesture = swipeOf(way);
    else if (touch.phase == Touch::Phase::kEnded && std::abs(way.x) <= kTap && std::abs(way.y) <= kTap)
        finger.gesture = Gesture::kTap;
    else
        finger.gesture.reset();
    analyse();
}

void GestureRecognizer::analyse() {
    const auto gesture = fingers_.begin()->second.gesture;
    const bool doAllAgree = gesture && std::ranges::all_of(fingers_, [&](const auto& each) {
                                return each.second.gesture == gesture;
                            });
    const bool areAllOver =
        std::ranges::all_of(fingers_, [](const auto& each) { return each.second.touch.isOver(); });
    if (!doAllAgree && !areAllOver) return;
    std::vector<Touch> touches;
    for (const auto& [id, finger] : std::exchange(fingers_, {})) touches.push_back(finger.touch);
    if (doAllAgree) callback_(*gesture, touches);
}
