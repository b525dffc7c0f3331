#include "zblibrary/scroll/Drag.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Clock.h"
#include "platform/Frame.h"

namespace {

constexpr double kFrictionInterval = 1000 / 30.0;  // ms; the speed is multiplied by `kFriction` in this time
constexpr double kFlingSpeedFactor = 0.6;          // initial speed of the glide / average finger speed
constexpr double kMinGlideSpeed = 0.006;           // units per ms; slower content stops
// Units per ms. If the content glides faster than this, the touch that stops it doesn't reach the buttons.
constexpr double kMinCatchSpeed = 0.05;

double lengthOf(Point delta) { return std::hypot(delta.x, delta.y); }

}  // namespace

Point Drag::glide(Point& speed, double ms) {
    const double remaining = std::pow(kFriction, ms / kFrictionInterval);
    return std::exchange(speed, speed * remaining) * (kFrictionInterval * (1 - remaining) / (1 - kFriction));
}

DragAndFling::DragAndFling(Params params) : params_(std::move(params)) {
    params_.area.onTouch = [this](const Touch& touch) { return handle(touch); };
}

// `takeOver` and the callbacks run other code, which may destroy this object. Then `self` is null.
bool DragAndFling::handle(const Touch& touch) {
    const WeakRef<DragAndFling> self(this);
    if (touch.phase == Touch::Phase::kBegan && !isHeld()) {
        touchId_ = touch.id;
        lastPosition_ = touch.position;
        isDrag_ = visibleSpeed_ > kMinCatchSpeed;
        stop();
        if (isDrag_)
            Touches::takeOver(touch.id, params_.area);
        else
            Touches::watch(touch.id, params_.area);
    }
    if (!self || touch.id != touchId_) return false;
    const Transform toContent = params_.area.parent()->toContent(), toLocal = toContent.inverse();
    const auto toLocalDelta = [&, constrain = params_.constrainDelta](Point delta) {
        return constrain(toLocal(delta) - toLocal({}));
    };
    const auto toContentDelta = [&](Point delta) { return toContent(delta) - toContent({}); };
    const Point previous = lastPosition_, totalDelta = toLocalDelta(touch.position - touch.start);
    const Point step = toLocalDelta(touch.position - previous);
    if (self && touch.phase == Touch::Phase::kMoved) {
        if (!isDrag_ && lengthOf(toContentDelta(totalDelta)) > params_.dragThreshold) {
            isDrag_ = true;
            Touches::takeOver(touch.id, params_.area);
        }
        if (!self || !isDrag_) return !self;
        const Point scrolled = params_.scrollBy(step);
        if (self) lastPosition_ = previous + toContentDelta(scrolled);
    }
    if (self && touch.isOver()) {
        touchId_ = 0;
        if (isDrag_ && touch.phase == Touch::Phase::kEnded)
            fling(totalDelta *
                  (kFlingSpeedFactor / std::max(touch.time - touch.startTime, Frame::duration())));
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
    if (lengthOf(speed_) < kMinGlideSpeed) return stop();
    const double now = Clock::frameTimestamp(), time = now - std::exchange(lastTime_, now);
    const WeakRef<DragAndFling> self(this);
    const Point scrolled = params_.scrollBy(Drag::glide(speed_, time));
    if (self && gliding_ && time > 0) visibleSpeed_ = lengthOf(scrolled) / time;
}
