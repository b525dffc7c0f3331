#include "zblibrary/controls/Swipe.h"

#include <cmath>
#include <utility>

namespace {

class SwipeListener {
public:
    SwipeListener(Node& node, Callback<void(Swipe, const Touch&)> onSwipe, SwipeParams params)
        : node_(node), onSwipe_(std::move(onSwipe)), params_(params) {}

    void handle(const Touch& touch) {
        if (!node_) return;  // the previous listener has removed the node
        if (touch.phase == Touch::Phase::kBegan) Touches::setFocus(touch.id, *node_);
        // Only the latest finger counts. A higher id shows that a finger is new. Don't check for kBegan: this
        // node doesn't receive kBegan if the finger came down on another node.
        if (touch.id > touchId_ && !touch.isOver()) {
            touchId_ = touch.id;
            startTime_ = touch.time;
            hasSwiped_ = false;
        }
        if (touch.id != touchId_ || hasSwiped_) return;
        const Point delta = touch.position - touch.start;
        if (touch.phase == Touch::Phase::kMoved) {
            if (std::abs(delta.x) > params_.xLimit) notify(delta.x < 0 ? Swipe::kLeft : Swipe::kRight, touch);
            if (std::abs(delta.y) > params_.yLimit) notify(delta.y < 0 ? Swipe::kUp : Swipe::kDown, touch);
        } else if (touch.phase == Touch::Phase::kEnded) {
            const double minDistance = params_.speedSensitivity * (touch.time - startTime_) / 1000;
            const auto isFast = [&](double distance) {
                return distance != 0 && std::abs(distance) >= minDistance;
            };
            if (isFast(delta.x)) notify(delta.x < 0 ? Swipe::kLeft : Swipe::kRight, touch);
            if (isFast(delta.y)) notify(delta.y < 0 ? Swipe::kUp : Swipe::kDown, touch);
        }
    }

    void setFlag(std::weak_ptr<const bool> flag) { isListening_ = std::move(flag); }

private:
    void notify(Swipe swipe, const Touch& touch) {
        // A diagonal swipe calls `onSwipe` twice, and the first call may remove the node or end the
        // subscription.
        const auto isListening = isListening_.lock();
        if (!node_ || !isListening || !*isListening) return;
        Touches::releaseFocus(touch.id);
        hasSwiped_ = true;
        onSwipe_(swipe, touch);
    }

    WeakRef<Node> node_;
    Callback<void(Swipe, const Touch&)> onSwipe_;
    SwipeParams params_;
    std::int64_t touchId_ = 0;  // of the latest finger; the others are ignored
    double startTime_ = 0;
    bool hasSwiped_ = false;
    std::weak_ptr<const bool> isListening_;
};

}  // namespace

Subscription listenForSwipes(Node& node, Callback<void(Swipe, const Touch&)> onSwipe, SwipeParams params) {
    const auto listener = std::make_shared<SwipeListener>(node, std::move(onSwipe), params);
    Subscription subscription = node.addTouchListener([listener](const Touch& touch) {
        listener->handle(touch);
        return false;
    });
    listener->setFlag(subscription.flag());
    return subscription;
}
