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
    // Units per second. When a touch ends, it is a swipe if its average speed along the x or y axis was at
    // least this high.
    double speedSensitivity = 100;
    // Units. A touch that moves farther than `xLimit` horizontally, or `yLimit` vertically, is a swipe
    // immediately, not only when it ends.
    double xLimit = std::numeric_limits<double>::infinity();
    double yLimit = std::numeric_limits<double>::infinity();
};

// Calls `onSwipe` for each swipe on the node, until the subscription is cancelled. A diagonal swipe can cause
// two calls: first for the horizontal direction, then for the vertical one. Nodes below also receive the
// touch.
Subscription listenForSwipes(Node& node, Callback<void(Swipe, const Touch&)> onSwipe,
                             SwipeParams params = {});
