// How a drag feels in whatever scrolls.
#pragma once

#include "platform/Node.h"
#include "platform/Touch.h"

namespace Drag {

inline constexpr double kMoveSensitivity = 10;  // units; a shorter way is a tap
inline constexpr double kFriction = 0.9;        // of the speed, every frame
inline constexpr double kMinMoveSpeed = 0.2;    // units a frame
inline constexpr double kSpeedDivisor = 50;     // from units a second to units a frame, as it feels right

// A press on a button has become a drag: the button hears that it is cancelled, and `taker` has the rest.
inline void takeOver(const Touch& touch, Node& taker) {
    if (Node* pressed = Touches::focusOf(touch.id)) {
        Touch cancelled = touch;
        cancelled.phase = Touch::Phase::kCancelled;
        pressed->handleTouch(cancelled);
    }
    Touches::setFocus(touch.id, taker);
}

}  // namespace Drag
