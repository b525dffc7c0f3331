// Recognizes swipes in four directions on any node.
//
//     swipes_ = listenForSwipes(page, [this](Swipe swipe, const Touch&) { turn(swipe); });
#pragma once

#include <limits>

#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "platform/Node.h"

enum class Swipe { kLeft, kRight, kUp, kDown };

struct SwipeParams {
    // Units per second. When a touch ends, it is a swipe if its average speed was at least this high.
    double speedSensitivity = 100;
    // Units. If a finger has moved farther than this along the x or y axis, it is a swipe immediately, before
    // the touch ends.
    double xLimit = std::numeric_limits<double>::infinity();
    double yLimit = std::numeric_limits<double>::infinity();
};

// Calls `onSwipe` until the subscription is cancelled. A diagonal touch can count as two swipes, first the
// horizontal one. After a swipe, the rest of the touch is ignored. Nodes below also receive the touch.
Subscription listenForSwipes(Node& node, Callback<void(Swipe, const Touch&)> onSwipe,
                             SwipeParams params = {});
