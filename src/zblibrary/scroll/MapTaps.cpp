#include "zblibrary/scroll/MapTaps.h"

#include <utility>

#include "zblibrary/scroll/Drag.h"

namespace {

constexpr double kHoldTime = 500;  // ms; a longer touch is a long press

}  // namespace

bool MapTaps::handle(const Touch& touch, bool canActNow) {
    if (touch.phase == Touch::Phase::kBegan) {
        if (params_.map.isGliding()) return false;
        Finger& finger = fingers_[touch.id];
        if (canActNow)
            finger.holdTimer =
                Timer({.duration = kHoldTime, .onTick = [this, &finger, position = touch.position] {
                           finger.hasActed = true;
                           params_.onTapOrHold(position);
                       }});
    }
    const auto found = fingers_.find(touch.id);
    if (found == fingers_.end()) return false;
    const bool hasActed = found->second.hasActed;
    if (!hasActed && (fingers_.size() > 1 || touch.distance() > Drag::kMoveSensitivity)) {
        releaseAll();
        return false;
    }
    // `setFocus` runs other code, which may destroy this object. That is safe, because a touch that has just
    // begun isn't over: the next line returns.
    if (touch.phase == Touch::Phase::kBegan) Touches::setFocus(touch.id, params_.field);
    if (!touch.isOver()) return true;
    fingers_.erase(found);
    if (touch.phase == Touch::Phase::kCancelled) return false;
    if (!hasActed) params_.onTapOrHold(touch.position);
    return true;
}

void MapTaps::releaseAll() {
    for (const auto& [touch, finger] : std::exchange(fingers_, {})) Touches::releaseFocus(touch);
}
