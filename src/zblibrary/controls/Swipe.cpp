#include "zblibrary/controls/Swipe.h"

#include <cmath>
#include <utility>

namespace {

class Swipes {
public:
    Swipes(Node& node, Callback<void(Swipe, const Touch&)> onSwipe, SwipeParams params)
        : node_(node), onSwipe_(std::move(onSwipe)), params_(params) {}

    void follow(const Touch& touch) {
        if (touch.phase == Touch::Phase::kBegan) Touches::setFocus(touch.id, *node_);
        // The latest finger counts, from its first move here if it came down on something else.
        if (touch.id > touch_ && !touch.isOver()) {
            touch_ = touch.id;
            startTime_ = touch.time;
            hasSwiped_ = false;
        }
        if (touch.id != touch_ || hasSwiped_) return;
        const Point way = touch.position - touch.start;
        if (touch.phase == Touch::Phase::kMoved) {
            if (std::abs(way.x) > params_.xLimit) tell(way.x < 0 ? Swipe::kLeft : Swipe::kRight, touch);
            if (std::abs(way.y) > params_.yLimit) tell(way.y < 0 ? Swipe::kUp : Swipe::kDown, touch);
        } else if (touch.phase == Touch::Phase::kEnded) {
            const double least = params_.speedSensitivity * (touch.time - startTime_) / 1000;
            const auto isFast = [&](double distance) { return distance != 0 && std::abs(distance) >= least; };
            if (isFast(way.x)) tell(way.x < 0 ? Swipe::kLeft : Swipe::kRight, touch);
            if (isFast(way.y)) tell(way.y < 0 ? Swipe::kUp : Swipe::kDown, touch);
        }
    }

private:
    void tell(Swipe swipe, const Touch& touch) {
        if (!node_) return;  // the first of two has removed it
        Touches::releaseFocus(touch.id);
        hasSwiped_ = true;
        onSwipe_(swipe, touch);
    }

    WeakRef<Node> node_;
    Callback<void(Swipe, const Touch&)> onSwipe_;
    SwipeParams params_;
    std::int64_t touch_ = 0;  // the latest; they count up
    double startTime_ = 0;
    bool hasSwiped_ = false;
};

}  // namespace

Subscription listenForSwipes(Node& node, Callback<void(Swipe, const Touch&)> onSwipe, SwipeParams params) {
    const auto swipes = std::make_shared<Swipes>(node, std::move(onSwipe), params);
    return node.addTouchListener([swipes](const Touch& touch) {
        swipes->follow(touch);
        return false;
    });
}
