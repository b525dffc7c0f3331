#include "game/Screens/ScreenWorkshop/Tappable.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <memory>
#include <utility>

#include "zblibrary/scroll/Drag.h"

namespace {

constexpr double kPressedScale = 0.93;

}  // namespace

void makeTappable(Node& node, Callback<void()> action) {
    const auto touchId = std::make_shared<std::int64_t>(0);
    node.onTouch = [&node, touchId, action = std::move(action)](const Touch& touch) {
        if (touch.phase == Touch::Phase::kBegan) {
            *touchId = touch.id;
            Touches::setFocus(touch.id, node);
            node.scaleTo(kPressedScale);
            return true;
        }
        if (touch.id != *touchId) return false;
        const Point delta = touch.position - touch.start;
        const bool isTap = std::max(std::abs(delta.x), std::abs(delta.y)) <= Drag::kMoveSensitivity;
        if (isTap && !touch.isOver()) return true;
        *touchId = 0;
        Touches::releaseFocus(touch.id);
        node.scaleTo(1);
        if (isTap && touch.phase == Touch::Phase::kEnded) action();
        return isTap;
    };
}
