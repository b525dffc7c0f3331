#include "zblibrary/scroll/MapScrollGroup.h"

#include <algorithm>
#include <utility>

#include "platform/TouchArea.h"

namespace {

constexpr double kMaxFlingTime = 250;    // ms; after a longer drag, the map doesn't glide
constexpr double kMinFlingSpeed = 0.25;  // units per ms; below this speed, the map stops gliding
constexpr double kOverlayEdge = 5;       // units; the overlay ignores one-finger drags this near to its edge

}  // namespace

MapScrollGroup::MapScrollGroup(const Params& params)
    : ScrolledMap({.borders = params.borders,
                   .extent = params.extent,
                   .minFlingSpeed = kMinFlingSpeed,
                   .mask = params.mask,
                   .maskCenter = params.maskCenter,
                   .bars = params.bars}),
      params_(params) {
    if (!params.useOverlay) return;
    const Rect& area = params.borders;
    innerArea_ = {area.x + kOverlayEdge, area.y + kOverlayEdge, area.width - 2 * kOverlayEdge,
                  area.height - 2 * kOverlayEdge};
    overlay_ = &view_->add<TouchArea>(area);
    overlay_->onTouch = [this](const Touch& touch) { return handleOverlay(touch); };
}

void MapScrollGroup::focusOnPoint(Point point, OnFocused onFocused) {
    startFocusMove(borders().center() - map().toParent()(point), std::move(onFocused));
}

void MapScrollGroup::focusOnItem(const Node& item, OnFocused onFocused) {
    focusOnPoint(map().contentToLocal(item.parent()->localToContent(item.position())), std::move(onFocused));
}

void MapScrollGroup::resetMapScrollTouches() {
    ScrolledMap::resetMapScrollTouches();
    overlayTouches_.clear();
    pendingDelta_ = {};
}

double MapScrollGroup::getMaxZoomOut() const {
    return (params_.limitByLargerSide ? fittingScale() : coveringScale()) / map().xScale;
}

double MapScrollGroup::limitScale(double scale) const {
    const double smallest = params_.limitByLargerSide ? fittingScale() : coveringScale();
    const double limited = std::max({scale, smallest, params_.minZoom});
    return params_.maxZoom ? std::min(limited, *params_.maxZoom) : limited;
}

void MapScrollGroup::advance() {
    if (const Point delta = std::exchange(pendingDelta_, {}); delta != Point{}) moveBy(delta);
    ScrolledMap::advance();
}

// Called for touches that no node on the map has handled, and for touches on the overlay (see `useOverlay`).
// The first event of a touch may be a movement, for example if MapTaps has handled the start.
bool MapScrollGroup::handle(const Touch& touch) {
    if (!isControlled()) return false;
    const auto finger = find(touch);
    if (finger == fingers_.end()) {
        if (!touch.isOver()) captureFinger(touch);
    } else if (touch.isOver()) {
        if (touch.phase == Touch::Phase::kEnded && fingers_.size() == 1 &&
            touch.time - finger->time < kMaxFlingTime)
            flingFrom(*finger, touch);
        removeFinger(finger);
    } else if (fingers_.size() == 1) {
        pendingDelta_ = pendingDelta_ + touch.position - finger->position;
        finger->position = touch.position;
    } else if (zoomEnabled_) {
        finger->position = touch.position;
        pinch();
    } else {
        removeFinger(finger);  // zooming is off; the next move captures the finger at its new position
    }
    return true;
}

// Called for each touch on the overlay, before the nodes on the map. If this function returns true, the nodes
// don't receive the touch.
bool MapScrollGroup::handleOverlay(const Touch& touch) {
    if (!isControlled()) return false;
    const auto finger = std::ranges::find(overlayTouches_, touch.id, &Touch::id);
    const bool isKnown = finger != overlayTouches_.end();
    const bool isMove = touch.phase == Touch::Phase::kMoved;
    const bool isLeaving = isMove && overlayTouches_.size() < 2 && !innerArea_.contains(touch.position);
    if (touch.isOver() || isLeaving) {
        if (isKnown) overlayTouches_.erase(finger);
        if (touch.isOver()) routeTouch(touch);
        return false;
    }
    if (isKnown) {
        *finger = touch;
    } else {
        overlayTouches_.push_back(touch);
        Touches::watch(touch.id, *overlay_);
    }
    if (overlayTouches_.size() == 1) {
        if (isMove) routeTouch(touch);
        return false;
    }
    for (const Touch& each : std::vector(overlayTouches_)) {
        Touches::setFocus(each.id, *touchArea_);
        if (find(each) == fingers_.end()) addFinger(each);
    }
    if (isMove) handle(touch);
    return true;
}

// Like `handle`, but doesn't take the focus away from a node on the map that is handling the touch.
void MapScrollGroup::routeTouch(const Touch& touch) {
    if (!touch.isOver() && Touches::focusOf(touch.id) && find(touch) == fingers_.end())
        addFinger(touch);
    else
        handle(touch);
}
