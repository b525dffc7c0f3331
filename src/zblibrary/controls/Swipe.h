// Swipes over any node, in one of four directions.
//
//     swipes_ = listenForSwipes(page, [this](Swipe swipe, const Touch&) { turn(swipe); });
#pragma once

#include <limits>

#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "platform/Node.h"

enum class Swipe { kLeft, kRight, kUp, kDown };

struct SwipeParams {
    double speedSensitivity = 100;  // units a second, on average, for a swipe at the end of a touch
    // A finger that has moved farther from its start swipes at once.
    double xLimit = std::numeric_limits<double>::infinity();
    double yLimit = std::numeric_limits<double>::infinity();
};

// For as long as the subscription lives. A slanting touch tells two, the horizontal one first; the rest of a
// touch that has swiped is ignored. What lies beneath the node gets the touch, too.
Subscription listenForSwipes(Node& node, Callback<void(Swipe, const Touch&)> onSwipe,
                             SwipeParams params = {});
