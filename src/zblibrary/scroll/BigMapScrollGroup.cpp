#include "zblibrary/scroll/BigMapScrollGroup.h"

#include <algorithm>
#include <utility>

#include "zblibrary/scroll/GroupManager.h"

namespace {

constexpr double kMinBigMapFlingSpeed = 0.01;  // units per ms; below this speed, the map stops gliding
constexpr Color kBarColor{175 / 255.F, 175 / 255.F, 175 / 255.F, 0.75F};

ScrollBars::Style styleOf(const BigMapScrollGroup::Bars& bars) {
    return {.width = bars.width,
            .offset = bars.offset,
            .sliderColor = bars.sliderColor,
            .barColor = kBarColor,
            .bottomBar = bars.bottomBar,
            .sideBar = bars.sideBar,
            .arrow = bars.arrow,
            .fade = false,
            .showRestoresBackgrounds = true};
}

// Limits the centre of an object along one axis, so that the whole object lies between 0 and `end`. An object
// that is longer than `end` is centred.
double clampCenter(double center, double size, double end) {
    return size > end ? end / 2 : std::clamp(center, size / 2, end - size / 2);
}

}  // namespace

BigMapScrollGroup::BigMapScrollGroup(Params params)
    : ScrolledMap({.borders = params.borders,
                   .extent = params.extent.isEmpty() && params.map ? params.map->box() : params.extent,
                   .minFlingSpeed = kMinBigMapFlingSpeed,
                   .mask = params.mask,
                   .maskCenter = params.maskCenter,
                   .bars = styleOf(params.bars),
                   .map = params.map ? std::move(params.map) : std::make_unique<Group>()}),
      params_(std::move(params)) {
    enableBarControl();
    BigMapScrollGroup::didMove();
}

bool BigMapScrollGroup::mayMove(Point delta) { return !params_.onMoving || params_.onMoving(delta); }

bool BigMapScrollGroup::mayStopFling() { return !params_.onStopMoving || params_.onStopMoving(); }

void BigMapScrollGroup::didMove() {
    if (auto* manager = dynamic_cast<GroupManager*>(&map())) manager->update();
}

bool BigMapScrollGroup::handle(const Touch& touch) {
    if (!isControlled()) return false;
    const auto finger = find(touch);
    if (finger == fingers_.end()) {
        if (!touch.isOver()) captureFinger(touch);
        return false;
    }
    const Point delta = touch.position - std::exchange(finger->position, touch.position);
    const bool isAlone = fingers_.size() == 1;
    if (touch.isOver()) {
        const Finger last = *finger;
        removeFinger(finger);
        const bool isRelease = isAlone && touch.phase == Touch::Phase::kEnded;
        if (isRelease && touch.time > last.time && (!params_.onStartMoving || params_.onStartMoving()))
            flingFrom(last, touch);
    } else if (isAlone) {
        stopFling();
        moveBy(delta);
    } else if (zoomEnabled_) {
        pinch();
    }
    return false;
}

double BigMapScrollGroup::limitScale(double scale) const {
    if (scale <= map().xScale) return std::max(scale, coveringScale());
    return params_.maxZoomIn ? std::min(scale, *params_.maxZoomIn) : scale;
}

void BigMapScrollGroup::focusOnPoint(Point inContent) { startFocusMove(borders().center() - inContent, {}); }

void BigMapScrollGroup::focusOnItem(const Node& item) {
    focusOnPoint(item.parent()->localToContent(item.position()));
}

Point BigMapScrollGroup::setNewCenterPoint(Point point) {
    const auto corner = [this] { return Point{mapRect().x, mapRect().y}; };
    placeMap(map().position() + borders().center() - (corner() + point));
    if (params_.onMoving) params_.onMoving({});
    return borders().center() - corner();
}

Node& BigMapScrollGroup::insertObjectAt(std::unique_ptr<Node> object, Point point, Point offset) {
    Node& node = map().insert(std::move(object));
    const Rect rect = node.toParent().boundsOf(node.box());
    const Rect& mapExtent = extent();
    const Point goal{mapExtent.x + clampCenter(point.x, rect.width, mapExtent.width),
                     mapExtent.y + clampCenter(point.y, rect.height, mapExtent.height)};
    node.moveTo(node.position() + goal - rect.center() + offset);
    return node;
}
