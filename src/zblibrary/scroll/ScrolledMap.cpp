#include "zblibrary/scroll/ScrolledMap.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "platform/Checked.h"
#include "platform/Clock.h"
#include "platform/Frame.h"
#include "platform/Mask.h"
#include "platform/TouchArea.h"
#include "platform/Wheel.h"
#include "zblibrary/core/ZBUtil.h"
#include "zblibrary/scroll/Drag.h"

namespace {

// The map is zoomed by one step when the squared distance between two fingers has changed by this factor.
constexpr double kPinchThreshold = 1.1;
constexpr double kZoomInFactor = 1.05;
constexpr double kZoomOutFactor = 0.95;
constexpr double kFocusTime = 833;  // ms; how long the map scrolls to a point

// Contains the map. Ignores touches outside the borders, even if nodes on the map reach beyond them.
class View : public Group {
public:
    explicit View(const Rect& borders) : borders_(borders) {}
    Rect box() const override { return borders_; }

protected:
    bool isHit(Point local) const override { return borders_.contains(local) && Group::isHit(local); }

private:
    const Rect borders_;
};

// Limits the position of the map along one axis, so that the map covers the area inside the borders.
// `mapStart` and `mapEnd` are the edges of the map, relative to its position. A map that is too small is
// centred.
double limitPosition(double position, double borderStart, double borderEnd, double mapStart, double mapEnd) {
    const double lowest = borderEnd - mapEnd, highest = borderStart - mapStart;
    return lowest > highest ? (lowest + highest) / 2 : std::clamp(position, lowest, highest);
}

}  // namespace

ScrolledMap::ScrolledMap(BaseParams params)
    : view_(&add<View>(params.borders)),
      touchArea_(&view_->add<TouchArea>(params.borders)),
      borders_(params.borders),
      extent_(params.extent),
      minFlingSpeed_(params.minFlingSpeed),
      map_(&view_->insert(std::move(params.map))) {
    checked(borders_, "ScrolledMap: the borders");
    checked(extent_, "ScrolledMap: the extent");
    if (!(extent_.width > 0 && extent_.height > 0))
        throw std::invalid_argument("ScrolledMap: the extent is empty");
    touchArea_->onTouch = [this](const Touch& touch) { return handle(touch); };
    if (!params.mask.empty() && (view_->mask = Mask::load(params.mask))) {
        const Point center = params.maskCenter.value_or(borders_.center());
        view_->mask->x = center.x;
        view_->mask->y = center.y;
    }
    if (params.bars) addBars(*params.bars);
    placeMap({borders_.x - extent_.x, borders_.y - extent_.y});
    wheel_ = Wheel::listen(*this, [this](bool forward) {
        if (isControlled() && zoomEnabled_) zoom(forward ? kZoomInFactor : kZoomOutFactor);
    });
    frameSubscription_ = Frame::onEach([this] { advance(); });
}

Rect ScrolledMap::box() const { return bars_ ? unite(borders_, bars_->box()) : borders_; }

Rect ScrolledMap::mapRect() const {
    const double scale = map_->xScale;
    return {map_->x + extent_.x * scale, map_->y + extent_.y * scale, extent_.width * scale,
            extent_.height * scale};
}

void ScrolledMap::zoom(double factor) {
    if (!std::isfinite(factor)) return;
    const Point center = borders_.center();
    const double scale = limitScale(map_->xScale * factor);
    const Point newPosition = center - (center - map_->position()) * (scale / map_->xScale);
    map_->scaleTo(scale);
    placeMap(newPosition);
}

double ScrolledMap::coveringScale() const {
    return fillProportion({borders_.width, borders_.height}, {extent_.width, extent_.height});
}

double ScrolledMap::fittingScale() const {
    return fitProportion({borders_.width, borders_.height}, {extent_.width, extent_.height});
}

void ScrolledMap::pinch() {
    const Point delta = fingers_[1].position - fingers_[0].position;
    const double distance = delta.x * delta.x + delta.y * delta.y;
    const bool isFirst = pinchReference_ == 0;
    const bool isSpreading = pinchReference_ * kPinchThreshold < distance;
    if (!isFirst && !isSpreading && distance * kPinchThreshold >= pinchReference_) return;
    pinchReference_ = distance;
    if (!isFirst) zoom(isSpreading ? kZoomInFactor : kZoomOutFactor);
}

void ScrolledMap::moveBy(Point delta) {
    if (mayMove(delta)) placeMap(map_->position() + delta);
}

void ScrolledMap::placeMap(Point position) {
    if (!isFinite(position)) return;  // ignore NaN, because the map couldn't move away from it again
    map_->moveTo(withinBorders(position));
    if (bars_) bars_->update(this->mapRect());
    didMove();
}

Point ScrolledMap::withinBorders(Point position) const {
    const double scale = map_->xScale;
    return {
        limitPosition(position.x, borders_.x, borders_.right(), extent_.x * scale, extent_.right() * scale),
        limitPosition(position.y, borders_.y, borders_.bottom(), extent_.y * scale,
                      extent_.bottom() * scale)};
}

void ScrolledMap::startFocusMove(Point delta, OnFocused onFocused) {
    stopFocusMove(true);
    // The callback of the previous move may have started a nested move. Cancel the nested move, too, but
    // defer its callback. Calling it now could cause an endless loop.
    if (const auto nested = std::exchange(focusMove_, {}))
        onFocusedGuard_.defer([nested] { nested->onFocused(true); });
    resetMapScrollTouches();
    delta = withinBorders(map_->position() + delta) - map_->position();
    focusMove_ = {delta, Clock::frameTimestamp(), 0, std::move(onFocused)};
}

void ScrolledMap::stopFocusMove(bool cancelled) {
    const auto move = std::exchange(focusMove_, {});
    if (!move) return;
    onFocusedGuard_.runOrDefer([move, cancelled] { move->onFocused(cancelled); });
}

void ScrolledMap::advance() {
    if (!isControlled()) ignoredUntil_ = Clock::frameTimestamp();
    if (fling_) glide();
    if (!focusMove_) return;
    const double progress = std::min((Clock::frameTimestamp() - focusMove_->startTime) / kFocusTime, 1.0);
    moveBy(focusMove_->delta * (progress - std::exchange(focusMove_->progress, progress)));
    if (focusMove_ && focusMove_->progress == 1) stopFocusMove(false);
}

void ScrolledMap::glide() {
    const double now = Clock::frameTimestamp();
    if (fling_->lastTime) {
        const Point before = map_->position();
        moveBy(Drag::glide(fling_->speed, now - *fling_->lastTime));
        if (!fling_) return;
        fling_->isMoving = map_->position() != before;
        if (std::abs(fling_->speed.x) < minFlingSpeed_ && std::abs(fling_->speed.y) < minFlingSpeed_)
            stopFling();
    }
    if (fling_) fling_->lastTime = now;
}

void ScrolledMap::disableMapControl() {
    mapControl_ = false;
    resetMapScrollTouches();
}

void ScrolledMap::resetMapScrollTouches() {
    fingers_.clear();
    fling_.reset();
}

std::vector<ScrolledMap::Finger>::iterator ScrolledMap::find(const Touch& touch) {
    return std::ranges::find(fingers_, touch.id, &Finger::touchId);
}

void ScrolledMap::captureFinger(const Touch& touch) {
    Touches::setFocus(touch.id, *touchArea_);
    addFinger(touch);
}

void ScrolledMap::addFinger(const Touch& touch) {
    stopFling();
    // `stopFling` and the node that lost the focus call the game. It may have locked or scrolled the map, or
    // cancelled the touch.
    if (!isControlled() || !Touches::isDown(touch.id)) return;
    pinchReference_ = 0;
    // If the map has ignored the start of this touch, exclude the ignored distance from the speed of the
    // glide.
    const Point glideStart = touch.startTime < ignoredUntil_ ? touch.position : touch.start;
    fingers_.push_back({touch.id, touch.time, touch.position, glideStart});
}

void ScrolledMap::removeFinger(std::vector<Finger>::iterator finger) {
    fingers_.erase(finger);
    pinchReference_ = 0;  // the remaining fingers may start a new pinch
}

void ScrolledMap::flingFrom(const Finger& finger, const Touch& touch) {
    const double time = touch.time - finger.time;
    if (time > 0) fling_ = {(touch.position - finger.glideStart) * (1 / time), {}};
}

void ScrolledMap::stopFling() {
    if (mayStopFling()) fling_.reset();
}

void ScrolledMap::addBars(const ScrollBars::Style& style) {
    bars_ = &add<ScrollBars>({.style = style,
                              .borders = borders_,
                              .isControlled = [this] { return barControl_ && !focusMove_; },
                              .onDrag = [this](Point delta) { moveBy(delta); }});
}

void ScrolledMap::showBars() {
    if (bars_) return bars_->show();
    addBars({});
    bars_->update(mapRect());
}

void ScrolledMap::hideBars() {
    if (bars_) bars_->hide();
}
