#include "zblibrary/scroll/MapScrollGroup.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Clock.h"
#include "platform/Frame.h"
#include "platform/TouchArea.h"

namespace {

constexpr double kFlickTime = 250;   // ms; who holds the map for longer puts it where he wants it
constexpr double kFriction = 0.9;    // part of the speed that is left after a frame
constexpr double kSlowest = 0.02;    // units a ms
constexpr double kFast = 0.15;       // units a ms; too fast to tap what lies on the map
constexpr double kHardest = 1;       // units a ms against a border
constexpr double kSpring = 0.015;    // how fast a border pulls the map back, 1 / ms
constexpr double kGive = 48;         // units that a finger can pull the map off its border at most
constexpr double kResistance = 0.5;  // part of the way that the map follows there at first
constexpr int kFocusSteps = 25;      // frames

// Where the map may lie along one axis: its edges `low` and `high` at the borders `from` and `to` or beyond.
// A map that is too small for that rests in the middle.
struct Room {
    Room(double from, double to, double low, double high) : first(to - high), last(from - low) {
        if (first > last) first = last = (first + last) / 2;
    }
    double first, last;
};

// How far the map follows a finger that pulls it `pull` off its border, and the pull that it takes for that.
double give(double pull) {
    const double part = std::abs(pull) * kResistance / kGive;
    return std::copysign(kGive * part / (part + 1), pull);
}
double pullFor(double given) {
    const double part = std::min(std::abs(given) / kGive, 0.99);
    return std::copysign(kGive / kResistance * part / (1 - part), given);
}

// One axis of a map without a finger.
void glideAlong(double& place, double& speed, double ahead, double border, double ms) {
    if (border == ahead) {
        place = ahead;
        speed *= kFriction;
        return;
    }
    // Against the border, or off it: a spring that comes to rest without swinging.
    const double off = (place - border) * (ahead - border) > 0 ? place - border : 0;
    const double start = std::clamp(speed, -kHardest, kHardest);
    const double pace = start + kSpring * off;
    const double rest = std::exp(-kSpring * ms);
    const double offNow = (off + pace * ms) * rest;
    speed = (start - kSpring * pace * ms) * rest;
    const bool isBack = std::abs(offNow) < 0.2 && std::abs(speed) < kSlowest;
    if (isBack) speed = 0;
    place = isBack ? border : border + offNow;
}

}  // namespace

MapScrollGroup::MapScrollGroup(const Params& params) : params_(params), lastTime_(Clock::now()) {
    beneath_ = &add<TouchArea>(params.borders);
    beneath_->onTouch = [this](const Touch& touch) { return handle(touch); };
    map_ = &add<Group>();
    map_->moveTo(withinBorders({params.borders.x - params.extent.x, params.borders.y - params.extent.y}));
    // A finger stops the map. It taps nothing when that was its purpose, or when it comes for a pinch.
    add<TouchArea>(params.borders).onTouch = [this](const Touch& touch) {
        if (touch.phase != Touch::Phase::kBegan) return false;
        const Point speed = std::exchange(speed_, {});
        const bool isForTheMap = std::hypot(speed.x, speed.y) > kFast || !fingers_.empty();
        return isForTheMap && handle(touch);
    };
    frames_ = Frame::onEach([this] { advance(); });
}

void MapScrollGroup::zoom(double factor) {
    follow();
    const Point middle = params_.borders.center();
    const double scale = limitScale(map_->xScale * factor);
    const Point place = middle - (middle - map_->position()) * (scale / map_->xScale);
    map_->scaleTo(scale);
    map_->moveTo(withinBorders(place));
    takeHold();
}

void MapScrollGroup::canZoom(bool isEnabled) {
    follow();
    zoomEnabled_ = isEnabled;
    takeHold();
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
    speed_ = {};
}

// Every touch that comes this far is the map's, whatever it has been before.
bool MapScrollGroup::handle(const Touch& touch) {
    if (!mapControl_ || focusMove_) return false;
    const auto finger =
        std::find_if(fingers_.begin(), fingers_.end(), [&](auto& each) { return each.touch == touch.id; });
    if (finger != fingers_.end()) {
        finger->place = touch.position;
        if (!touch.isOver()) return true;
        follow();
        const double time = touch.time - grip_.time;
        const bool isFlick =
            touch.phase == Touch::Phase::kEnded && fingers_.size() == 1 && time > 0 && time < kFlickTime;
        if (isFlick) speed_ = (touch.position - grip_.middle) * (1 / time);
        fingers_.erase(finger);
        takeHold();
    } else if (!touch.isOver()) {
        follow();
        Touches::setFocus(touch.id, *beneath_);
        speed_ = {};
        fingers_.push_back({touch.id, touch.position});
        takeHold();
    }
    return true;
}

void MapScrollGroup::takeHold() {
    if (fingers_.empty()) return;
    const Point border = withinBorders(map_->position());
    const Point off = map_->position() - border;
    grip_ = {.time = Clock::now(),
             .middle = fingers_[0].place,
             .spread = 0,
             .place = border + Point{pullFor(off.x), pullFor(off.y)},
             .scale = map_->xScale};
    if (fingers_.size() < 2) return;
    const Point across = fingers_[1].place - fingers_[0].place;
    grip_.middle = fingers_[0].place + across * 0.5;
    if (zoomEnabled_) grip_.spread = std::hypot(across.x, across.y);
}

void MapScrollGroup::follow() {
    if (fingers_.empty()) return;
    Point middle = fingers_[0].place;
    double scale = grip_.scale;
    if (fingers_.size() > 1) {
        const Point across = fingers_[1].place - fingers_[0].place;
        middle = middle + across * 0.5;
        if (grip_.spread > 0) scale = limitScale(scale * std::hypot(across.x, across.y) / grip_.spread);
    }
    const Point place = middle - (grip_.middle - grip_.place) * (scale / grip_.scale);
    map_->scaleTo(scale);
    const Rect room = this->room();
    const Point border = withinBorders(place);
    map_->moveTo({border.x + (room.width > 0 ? give(place.x - border.x) : 0),
                  border.y + (room.height > 0 ? give(place.y - border.y) : 0)});
}

void MapScrollGroup::glide(double ms) {
    if (!isMoving()) {
        speed_ = {};
        return;
    }
    const Point ahead = map_->position() + speed_ * ms;
    const Point border = withinBorders(ahead);
    glideAlong(map_->x, speed_.x, ahead.x, border.x, ms);
    glideAlong(map_->y, speed_.y, ahead.y, border.y, ms);
}

void MapScrollGroup::advance() {
    const double ms = Clock::now() - std::exchange(lastTime_, Clock::now());
    if (focusMove_) {
        map_->moveTo(withinBorders(map_->position() + focusMove_->step));
        if (--focusMove_->stepsLeft == 0) stopFocusMove(false);
    } else if (!fingers_.empty()) {
        follow();
    } else {
        glide(ms);
    }
}

double MapScrollGroup::limitScale(double scale) const {
    const double covering = std::max(params_.borders.width / params_.extent.width,
                                     params_.borders.height / params_.extent.height);
    return std::min(std::max({scale, covering, params_.minZoom}), params_.maxZoom);
}

Rect MapScrollGroup::room() const {
    const Rect& borders = params_.borders;
    const Rect& extent = params_.extent;
    const double scale = map_->xScale;
    const Room across(borders.x, borders.right(), extent.x * scale, extent.right() * scale);
    const Room down(borders.y, borders.bottom(), extent.y * scale, extent.bottom() * scale);
    return {across.first, down.first, across.last - across.first, down.last - down.first};
}

Point MapScrollGroup::withinBorders(Point place) const {
    const Rect room = this->room();
    return {std::clamp(place.x, room.x, room.right()), std::clamp(place.y, room.y, room.bottom())};
}

bool MapScrollGroup::isMoving() const {
    return std::abs(speed_.x) >= kSlowest || std::abs(speed_.y) >= kSlowest ||
           (fingers_.empty() && withinBorders(map_->position()) != map_->position());
}
