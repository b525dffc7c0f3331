#include "zblibrary/scroll/MapScrollGroup.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Clock.h"
#include "platform/Frame.h"
#include "platform/TouchArea.h"

namespace {

constexpr double kFlingWindow = 250;  // ms; who holds the map for longer puts it where he wants it
constexpr double kFriction = 0.9;     // part of the speed that is left after a frame
constexpr double kSlowest = 0.25;     // units a ms
constexpr double kPinchStep = 1.1;    // ratio of squared distances
constexpr double kSpreadZoom = 1.05;
constexpr double kCloseZoom = 0.95;
constexpr int kFocusSteps = 25;  // frames

// Along one axis: the edges `low` and `high` of a map at `place` never come inside the borders. A map that
// is too small for that rests in the middle.
double limit(double place, double from, double to, double low, double high) {
    const double first = to - high, last = from - low;
    return first > last ? (first + last) / 2 : std::clamp(place, first, last);
}

}  // namespace

MapScrollGroup::MapScrollGroup(const Params& params) : params_(params) {
    beneath_ = &add<TouchArea>(params.borders);
    beneath_->onTouch = [this](const Touch& touch) { return handle(touch); };
    map_ = &add<Group>();
    moveMap({params.borders.x - params.extent.x, params.borders.y - params.extent.y});
    frames_ = Frame::onEach([this] { advance(); });
}

void MapScrollGroup::zoom(double factor) {
    const Point middle = params_.borders.center();
    const double scale = limitScale(map_->xScale * factor);
    const Point place = middle - (middle - map_->position()) * (scale / map_->xScale);
    map_->scaleTo(scale);
    moveMap(place);
}

void MapScrollGroup::focusOnPoint(Point point, OnFocused onFocused) {
    stopFocusMove(true);
    resetMapScrollTouches();
    const Point way = params_.borders.center() - map_->toParent()(point);
    focusMove_ = {way * (1.0 / kFocusSteps), kFocusSteps, std::move(onFocused)};
}

void MapScrollGroup::stopFocusMove(bool cancelled) {
    const auto move = std::exchange(focusMove_, {});
    if (move && move->onFocused) move->onFocused(cancelled);
}

void MapScrollGroup::disableMapControl() {
    mapControl_ = false;
    resetMapScrollTouches();
}

void MapScrollGroup::resetMapScrollTouches() {
    fingers_.clear();
    fling_.reset();
}

// Every touch that comes this far is the map's, whatever it has been before.
bool MapScrollGroup::handle(const Touch& touch) {
    if (!mapControl_ || focusMove_) return false;
    const auto finger =
        std::find_if(fingers_.begin(), fingers_.end(), [&](auto& each) { return each.touch == touch.id; });
    if (finger == fingers_.end()) {
        if (touch.isOver()) return true;
        Touches::setFocus(touch.id, *beneath_);
        fling_.reset();
        fingers_.push_back({touch.id, touch.time, touch.position});
    } else if (touch.isOver()) {
        const double time = touch.time - finger->time;
        const bool isFling =
            touch.phase == Touch::Phase::kEnded && fingers_.size() == 1 && time > 0 && time < kFlingWindow;
        if (isFling) fling_ = {(touch.position - touch.start) * (1 / time), {}};
        fingers_.erase(finger);
    } else if (fingers_.size() == 1) {
        pending_ = pending_ + touch.position - finger->place;
        finger->place = touch.position;
    } else if (zoomEnabled_) {
        finger->place = touch.position;
        pinch();
    } else {
        fingers_.erase(finger);  // its next move takes hold anew
    }
    return true;
}

void MapScrollGroup::pinch() {
    const Point across = fingers_[1].place - fingers_[0].place;
    const double distance = across.x * across.x + across.y * across.y;
    const bool isFirst = pinchReference_ == 0;
    const bool spreads = pinchReference_ * kPinchStep < distance;
    if (!isFirst && !spreads && distance * kPinchStep >= pinchReference_) return;
    pinchReference_ = distance;
    if (!isFirst) zoom(spreads ? kSpreadZoom : kCloseZoom);
}

void MapScrollGroup::advance() {
    if (const Point way = std::exchange(pending_, {}); way != Point{}) moveMap(map_->position() + way);
    if (fling_) glide();
    if (!focusMove_) return;
    moveMap(map_->position() + focusMove_->step);
    if (--focusMove_->stepsLeft == 0) stopFocusMove(false);
}

void MapScrollGroup::glide() {
    const double now = Clock::now();
    if (fling_->lastTime) {
        moveMap(map_->position() + fling_->speed * (now - *fling_->lastTime));
        fling_->speed = fling_->speed * kFriction;
        if (std::abs(fling_->speed.x) < kSlowest && std::abs(fling_->speed.y) < kSlowest)
            return fling_.reset();
    }
    fling_->lastTime = now;
}

void MapScrollGroup::moveMap(Point place) {
    const Rect& borders = params_.borders;
    const Rect& extent = params_.extent;
    const double scale = map_->xScale;
    map_->x = limit(place.x, borders.x, borders.right(), extent.x * scale, extent.right() * scale);
    map_->y = limit(place.y, borders.y, borders.bottom(), extent.y * scale, extent.bottom() * scale);
}

double MapScrollGroup::limitScale(double scale) const {
    const double covering = std::max(params_.borders.width / params_.extent.width,
                                     params_.borders.height / params_.extent.height);
    return std::min(std::max({scale, covering, params_.minZoom}), params_.maxZoom);
}
