#include "game/Tutorial/TouchAreas.h"

#include "platform/TouchArea.h"

namespace {
constexpr Rect kEverywhere{-5000, -5000, 10000, 10000};  // larger than the screen: the window may grow
}

TouchAreas::TouchAreas(const Params& params) {
    add<TouchArea>(kEverywhere).onTouch = [this, onTouchOutside = params.onTouchOutside](const Touch& touch) {
        if (passingTouches_.contains(touch.id)) return false;
        if (touch.phase == Touch::Phase::kBegan) onTouchOutside(touch);
        return true;
    };
    for (const auto& [center, size, touchListener] : params.areas) {
        auto& area = add<TouchArea>(
            Rect{center.x - size.width / 2, center.y - size.height / 2, size.width, size.height});
        area.onTouch = [this, touchListener](const Touch& touch) {
            if (touchListener && touchListener(touch)) return true;
            passingTouches_.insert(touch.id);
            return false;
        };
    }
}
