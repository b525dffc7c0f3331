#include "zblibrary/scroll/Drag.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Clock.h"
#include "platform/Frame.h"

namespace {

constexpr double kFrictionTime = 1000 / 30.0;  // ms
constexpr double kFlungShare = 0.6;            // of the finger's speed, as it feels right
constexpr double kLeastSpeed = 0.006;          // units a ms
constexpr double kRestingSpeed = 0.05;         // units a ms; to the eye, and to who taps a button

double lengthOf(Point way) { return std::hypot(way.x, way.y); }

}  // namespace

Point Drag::glide(Point& speed, double ms) {
    const double rest = std::pow(kFriction, ms / kFrictionTime);
    return std::exchange(speed, speed * rest) * (kFrictionTime * (1 - rest) / (1 - kFriction));
}

DragAndFling::DragAndFling(Params params) : params_(std::move(params)) {
    params_.area.onTouch = [this](const Touch& touch) { return handle(touch); };
}

// Whoever is asked, or loses the touch, may end it.
bool DragAndFling::handle(const Touch& touch) {
    const WeakRef<DragAndFling> self(this);
    if (touch.phase == Touch::Phase::kBegan && !isHeld()) {
        touchId_ = touch.id;
        lastPosition_ = touch.position;
        isDrag_ = visibleSpeed_ > kRestingSpeed;
        stop();
        if (isDrag_)
            Touches::takeOver(touch.id, params_.area);
        else
            Touches::watch(touch.id, params_.area);
    }
    if (!self || touch.id != touchId_) return false;
    const Transform toContent = params_.area.parent()->toContent(), toOwn = toContent.inverse();
    const auto own = [&, along = params_.constrainDelta](Point way) { return along(toOwn(way) - toOwn({})); };
    const auto inContent = [&](Point way) { return toContent(way) - toContent({}); };
    const Point followed = lastPosition_, way = own(touch.position - touch.start);
    const Point step = own(touch.position - followed);
    if (self && touch.phase == Touch::Phase::kMoved) {
        if (!isDrag_ && lengthOf(inContent(way)) > params_.dragThreshold) {
            isDrag_ = true;
            Touches::takeOver(touch.id, params_.area);
        }
        if (!self || !isDrag_) return !self;
        const Point done = params_.scrollBy(step);
        if (self) lastPosition_ = followed + inContent(done);
    }
    if (self && touch.isOver()) {
        touchId_ = 0;
        if (isDrag_ && touch.phase == Touch::Phase::kEnded)
            fling(way * (kFlungShare / std::max(touch.time - touch.startTime, Frame::duration())));
        if (isDrag_) params_.onEnd(touch);
    }
    return !self || isDrag_;
}

void DragAndFling::fling(Point speed) {
    speed_ = speed;
    lastTime_ = Clock::frameTimestamp();
    gliding_ = Frame::onEach([this] { glide(); });
}

void DragAndFling::stop() {
    visibleSpeed_ = 0;
    gliding_.cancel();
}

void DragAndFling::glide() {
    if (lengthOf(speed_) < kLeastSpeed) return stop();
    const double now = Clock::frameTimestamp(), time = now - std::exchange(lastTime_, now);
    const WeakRef<DragAndFling> self(this);
    const Point way = params_.scrollBy(Drag::glide(speed_, time));
    if (self && gliding_ && time > 0) visibleSpeed_ = lengthOf(way) / time;
}
