#include "zblibrary/controls/Latchable.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Frame.h"
#include "platform/TouchArea.h"

namespace {

constexpr double kFirstWait = 30;  // ms
constexpr int kMostWaits = 11;
constexpr double kAtRest = 1;   // units a second
constexpr double kSlow = 100;   // below that it is looked at again in the next frame
constexpr double kShare = 450;  // ms of a second's way after which it is looked at

bool isThere(const Latch* latch) { return latch && !latch->isNodeRemoved(); }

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
    ZBGameObject::start();
    setLatchControlsActive(active);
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
    if (finger_ != 0) Touches::releaseFocus(std::exchange(finger_, 0));
    dragJoint_.reset();
}

bool Latchable::handle(const Touch& touch) {
    if (!isActive_ || isTravelling_ || state() == State::kDead) return false;
    onTouched(touch);
    if (!isActive_) return false;
    if (!parent()) return true;  // the listener has removed it
    const Point place = parent()->contentToLocal(touch.position);
    if (touch.phase == Touch::Phase::kBegan) {
        finishTouch();
        latchJoint_.reset();
        finger_ = touch.id;
        Touches::setFocus(finger_, *this);
        dragJoint_.emplace(*body_, place, joint_);
    } else if (touch.id == finger_ && !touch.isOver()) {
        dragJoint_->setTarget(place);
    } else if (touch.id == finger_) {
        finishTouch();
        if (Latch* latch = getPreferredLatch()) latchTo(latch);
    }
    return true;
}

void Latchable::handleContact(Physics::Body& other, bool begins) {
    const bool isHeard = isActive_ && state() != State::kDead;
    const WeakRef<Physics::Body> met(other);
    if (isHeard) onCollision(other, begins);
    // The listener may have ended the latch, or removed this.
    auto* latch = parent() ? dynamic_cast<Latch*>(met.get()) : nullptr;
    if (!latch || latch->latchType.empty()) return;
    if (!begins || latchesTo.contains(latch->latchType)) changeOverlapCount(*latch, begins ? 1 : -1);
    if (isHeard) (begins ? onHoverLatch : onUnhoverLatch)(*latch);
}

void Latchable::changeOverlapCount(Latch& latch, int change) {
    auto overlap = std::ranges::find(latches_, &latch, [](const Overlap& each) { return each.latch.get(); });
    if (overlap == latches_.end()) overlap = latches_.insert(overlap, {latch, 0});
    overlap->count += change;
    std::erase_if(latches_, [](const Overlap& each) { return !each.latch || each.count <= 0; });
}

Point Latchable::offsetTo(const Latch& latch) const { return latch.position() - position() - offset_; }

Latch* Latchable::getPreferredLatch() const {
    Latch* nearest = nullptr;
    double least = 0;
    for (const Overlap& overlap : latches_) {
        Latch* latch = overlap.latch.get();
        if (!isThere(latch) || latch == current_.get() || latch->latchFull) continue;
        const double distance = std::abs(offsetTo(*latch).x) + std::abs(offsetTo(*latch).y);
        if (nearest && distance >= least) continue;
        nearest = latch;
        least = distance;
    }
    return nearest ? nearest : current_.get();
}

void Latchable::cleanLatches() {
    std::erase_if(latches_, [this](const Overlap& overlap) {
        const Latch* latch = overlap.latch.get();
        return !latch ||
               (latch != current_.get() && (latch->latchFull || !latchesTo.contains(latch->latchType)));
    });
}

void Latchable::setCurrentLatch(Latch* latch) {
    if (!latch) {
        current_ = {};
        latchJoint_.reset();
    } else if (isActive_ && isThere(latch) && latch != current_.get() && latch != body_.get()) {
        current_ = latch;
    }
}

void Latchable::latchTo(Latch* latch) {
    if (!isActive_ || finger_ != 0) return;
    setCurrentLatch(latch);
    latchJoint_.reset();
    isTravelling_ = true;
    if (!isThere(latch)) {
        scheduleTravelCheck(0, kMostWaits);
        return onLatch(nullptr);
    }
    latchJoint_.emplace(*body_, position() + offset_, joint_);
    latchJoint_->setTarget(latch->position());
    // Bodies move after the timers of a frame: the first look must not come before the first move.
    if (offsetTo(*latch) == Point{})
        scheduleTravelCheck(0, kMostWaits);
    else
        scheduleTravelCheck(Frame::duration() + kFirstWait, 1);
    onLatch(latch);
}

void Latchable::scheduleTravelCheck(double ms, int waits) {
    timers.start("kLatchTravel",
                 ServiceTimer({.duration = ms, .onTick = [this, waits] { checkTravel(waits); }}));
}

void Latchable::checkTravel(int waits) {
    const Point velocity = body_->velocity();
    const Point speed{std::abs(velocity.x), std::abs(velocity.y)};
    if (!isThere(current_.get()) || speed.x + speed.y < kAtRest || waits >= kMostWaits) return finishTravel();
    const Point left = offsetTo(*current_);
    const bool isAcross = std::abs(left.x) >= std::abs(left.y);
    const double distance = std::abs(isAcross ? left.x : left.y);
    const double along = isAcross ? speed.x : speed.y;
    scheduleTravelCheck(along > kSlow ? kShare * distance / along : 0, waits + 1);
}

void Latchable::finishTravel() {
    isTravelling_ = false;
    onDidLatch(isThere(current_.get()) ? current_.get() : nullptr);
}
