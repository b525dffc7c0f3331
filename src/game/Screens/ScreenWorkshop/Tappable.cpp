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
    const auto pressedBy = std::make_shared<std::int64_t>(0);  // a touch
    node.onTouch = [&node, pressedBy, action = std::move(action)](const Touch& touch) {
        if (touch.phase == Touch::Phase::kBegan) {
            *pressedBy = touch.id;
            Touches::setFocus(touch.id, node);
            node.scaleTo(kPressedScale);
            return true;
        }
        if (touch.id != *pressedBy) return false;
        const Point way = touch.position - touch.start;
        const bool isTap = std::max(std::abs(way.x), std::abs(way.y)) <= Drag::kMoveSensitivity;
        if (isTap && !touch.isOver()) return true;
        *pressedBy = 0;
        Touches::releaseFocus(touch.id);
        node.scaleTo(1);
        if (isTap && touch.phase == Touch::Phase::kEnded) action();
        return isTap;
    };
}
