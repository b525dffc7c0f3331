#include "zblibrary/controls/Latchable.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Frame.h"
#include "platform/TouchArea.h"

namespace {

// While a Latchable moves to a latch, such as a gem to a socket, a timer checks several times whether it has
// arrived.
constexpr double kFirstCheckDelay = 30;  // ms, in addition to the duration of a frame
constexpr int kMaxTravelChecks = 11;
constexpr double kRestSpeed = 1;    // units per second; below this speed, the node has arrived
constexpr double kSlowSpeed = 100;  // units per second; below this speed, check again in the next frame
constexpr double kCheckDelayPerSecond = 450;  // ms until the next check, per second of remaining travel

bool exists(const Latch* latch) { return latch && !latch->isNodeRemoved(); }

Physics::Body::Params sensorOf(const Rect& area) {
    return {.parts = {{PhysicsPart::rectangle(area)}},
            .isSensor = true,
            .fixedRotation = true,
            .gravityScale = 0,
            .linearDamping = 22};
}

}  // namespace

Latchable::Latchable(Params params)
    : ZBGameObject(params.notifications),
      latchesTo(std::move(params.latchesTo)),
      offset_(params.offset),
      joint_(params.joint) {
    moveTo(params.position);
    const Size& size = params.size;
    const Rect area{offset_.x - size.width / 2, offset_.y - size.height / 2, size.width, size.height};
    add<TouchArea>(area);
    body_ = std::make_unique<Latch>(*this, "", params.body.value_or(sensorOf(area)));
    body_->onContactBegin = [this](Physics::Body& other) { handleContact(other, true); };
    body_->onContactEnd = [this](Physics::Body& other) { handleContact(other, false); };
    onTouch = [this](const Touch& event) { return handle(event); };
}

void Latchable::start(bool active) {
    setLatchControlsActive(active);  // first, because `onStart` may call `latchTo`
    ZBGameObject::start();
}

void Latchable::onStop() {
    setLatchControlsActive(false);
    isTravelling_ = false;
}

void Latchable::setLatchControlsActive(bool active) {
    isActive_ = active;
    if (active) return;
    finishTouch();
    latchJoint_.reset();
}

void Latchable::finishTouch() {
    if (dragTouchId_ != 0) Touches::releaseFocus(std::exchange(dragTouchId_, 0));
    dragJoint_.reset();
}

bool Latchable::handle(const Touch& touch) {
    if (!isActive_ || isTravelling_ || state() == State::kDead) return false;
    onTouched(touch);
    if (!isActive_) return false;
    if (!parent()) return true;  // `onTouched` has removed this node
    const Point fingerPosition = parent()->contentToLocal(touch.position);
    if (touch.phase == Touch::Phase::kBegan) {
        finishTouch();
        latchJoint_.reset();
        dragTouchId_ = touch.id;
        Touches::setFocus(dragTouchId_, *this);
        dragJoint_.emplace(*body_, fingerPosition, joint_);
    } else if (touch.id == dragTouchId_ && !touch.isOver()) {
        dragJoint_->setTarget(fingerPosition);
    } else if (touch.id == dragTouchId_) {
        finishTouch();
        if (Latch* latch = getPreferredLatch()) latchTo(latch);
    }
    return true;
}

void Latchable::handleContact(Physics::Body& other, bool begins) {
    const bool isListening = isActive_ && state() != State::kDead;
    const WeakRef<Physics::Body> otherBody(other);
    if (isListening) onCollision(other, begins);
    // `onCollision` may have destroyed the latch or removed this node.
    auto* latch = parent() ? dynamic_cast<Latch*>(otherBody.get()) : nullptr;
    if (!latch || latch->latchType.empty()) return;
    if (!begins || latchesTo.contains(latch->latchType)) changeOverlapCount(*latch, begins ? 1 : -1);
    if (isListening) (begins ? onHoverLatch : onUnhoverLatch)(*latch);
}

void Latchable::changeOverlapCount(Latch& latch, int change) {
    auto overlap = std::ranges::find(overlaps_, &latch, [](const Overlap& each) { return each.latch.get(); });
    if (overlap == overlaps_.end()) overlap = overlaps_.insert(overlap, {latch, 0});
    overlap->count += change;
    std::erase_if(overlaps_, [](const Overlap& each) { return !each.latch || each.count <= 0; });
}

Point Latchable::offsetTo(const Latch& latch) const { return latch.position() - position() - offset_; }

Latch* Latchable::getPreferredLatch() const {
    Latch* nearest = nullptr;
    double leastDistance = 0;
    for (const Overlap& overlap : overlaps_) {
        Latch* latch = overlap.latch.get();
        if (!exists(latch) || latch == currentLatch_.get() || latch->latchFull) continue;
        const double distance = std::abs(offsetTo(*latch).x) + std::abs(offsetTo(*latch).y);
        if (nearest && distance >= leastDistance) continue;
        nearest = latch;
        leastDistance = distance;
    }
    return nearest ? nearest : currentLatch_.get();
}

void Latchable::cleanLatches() {
    std::erase_if(overlaps_, [this](const Overlap& overlap) {
        const Latch* latch = overlap.latch.get();
        return !latch ||
               (latch != currentLatch_.get() && (latch->latchFull || !latchesTo.contains(latch->latchType)));
    });
}

void Latchable::setCurrentLatch(Latch* latch) {
    if (!latch) {
        currentLatch_ = {};
        latchJoint_.reset();
    } else if (isActive_ && exists(latch) && latch != currentLatch_.get() && latch != body_.get()) {
        currentLatch_ = latch;
    }
}

void Latchable::latchTo(Latch* latch) {
    if (!isActive_ || dragTouchId_ != 0) return;
    setCurrentLatch(latch);
    latchJoint_.reset();
    isTravelling_ = true;
    if (!exists(latch)) {
        scheduleTravelCheck(0, kMaxTravelChecks);
        return onLatch(nullptr);
    }
    latchJoint_.emplace(*body_, position() + offset_, joint_);
    latchJoint_->setTarget(latch->position());
    // `checkTravel` would mistake a node that hasn't started to move for one that has arrived. So the first
    // check waits longer than a frame, unless the node is already at the latch.
    if (offsetTo(*latch) == Point{})
        scheduleTravelCheck(0, kMaxTravelChecks);
    else
        scheduleTravelCheck(Frame::duration() + kFirstCheckDelay, 1);
    onLatch(latch);
}

void Latchable::scheduleTravelCheck(double delay, int checkCount) {
    timers.start("kLatchTravel", ServiceTimer({.duration = delay,
                                               .onTick = [this, checkCount] { checkTravel(checkCount); }}));
}

void Latchable::checkTravel(int checkCount) {
    const Point velocity = body_->velocity();
    const Point speed{std::abs(velocity.x), std::abs(velocity.y)};
    if (!exists(currentLatch_.get()) || speed.x + speed.y < kRestSpeed || checkCount >= kMaxTravelChecks)
        return finishTravel();
    const Point remaining = offsetTo(*currentLatch_);
    const bool isHorizontal = std::abs(remaining.x) >= std::abs(remaining.y);
    const double distance = std::abs(isHorizontal ? remaining.x : remaining.y);
    const double axisSpeed = isHorizontal ? speed.x : speed.y;
    scheduleTravelCheck(axisSpeed > kSlowSpeed ? kCheckDelayPerSecond * distance / axisSpeed : 0,
                        checkCount + 1);
}

void Latchable::finishTravel() {
    isTravelling_ = false;
    onDidLatch(exists(currentLatch_.get()) ? currentLatch_.get() : nullptr);
}
