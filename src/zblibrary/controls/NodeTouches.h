// Further listeners for the touches of a node that may have one of its own.
#pragma once

#include <functional>

#include "platform/Listeners.h"
#include "platform/Node.h"

// Asked before the node's own `onTouch`, for as long as the subscription lives. The touch is handled when any
// of them says so.
Subscription listenToTouches(Node& node, std::function<bool(const Touch&)> listener);
