#include "zblibrary/scroll/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "platform/Frame.h"
#include "platform/Mask.h"
#include "platform/TouchArea.h"
#include "zblibrary/scroll/Drag.h"

ScrollView::ScrollView(Params params)
    : params_(params), content_(add<Group>()), touchArea_(add<TouchArea>(params.frame)) {
    mask = Mask::rectangle(params.frame);
    content_.moveTo({params.frame.x, params.frame.y});
    touchArea_.onTouch = [this](const Touch& touch) { return handle(touch); };
}

bool ScrollView::handle(const Touch& touch) {
    const Point finger = contentToLocal(touch.position);
    if (touch.phase == Touch::Phase::kBegan && !Touches::isDown(touch_)) {
        touch_ = touch.id;
        touchTime_ = touch.time;
        grip_ = finger - content_.position();
        hasMoved_ = false;
        gliding_.end();
        Touches::watch(touch.id, touchArea_);
    }
    if (touch.id != touch_) return false;
    const Point way = touch.position - touch.start;
    if (touch.phase == Touch::Phase::kMoved) {
        if (!hasMoved_ && std::hypot(way.x, way.y) > Drag::kMoveSensitivity) {
            hasMoved_ = true;
            Drag::takeOver(touch, touchArea_);
        }
        if (hasMoved_) scrollTo(finger - grip_);
    }
    if (touch.isOver()) {
        touch_ = 0;
        if (touch.phase == Touch::Phase::kEnded && hasMoved_) {
            const double seconds = std::max(touch.time - touchTime_, Frame::duration()) / 1000;
            speed_ = way * (1 / seconds / Drag::kSpeedDivisor);
            gliding_ = Frame::onEach([this] { glide(); });
        }
    }
    return hasMoved_;
}

// What is smaller than the frame stays in its corner.
void ScrollView::scrollTo(Point place) {
    const Rect& frame = params_.frame;
    const Rect shown = content_.box();
    const auto limit = [](double to, double from, double length, double all) {
        return std::clamp(to, from - std::max(all - length, 0.0), from);
    };
    content_.moveTo(
        {limit(place.x, frame.x, frame.width, params_.scrollWidth > 0 ? params_.scrollWidth : shown.right()),
         limit(place.y, frame.y, frame.height,
               params_.scrollHeight > 0 ? params_.scrollHeight : shown.bottom())});
}

void ScrollView::glide() {
    if (std::hypot(speed_.x, speed_.y) < Drag::kMinMoveSpeed) return gliding_.end();
    scrollTo(content_.position() + speed_);
    speed_ = speed_ * Drag::kFriction;
}
