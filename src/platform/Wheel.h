// The mouse wheel. On a computer, it replaces gestures with two fingers, so it works only while multitouch is
// on; see Touches::requestMultitouch.
#pragma once

#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "platform/Node.h"

namespace Wheel {

// Calls `listener` for each notch that the wheel turns over `node`. The topmost node with touch listeners
// under the pointer must be `node` or one of its children.
Subscription listen(Node& node, Callback<void(bool forward)> listener);

void turn(Point pointer, bool forward);  // by one notch

}  // namespace Wheel
