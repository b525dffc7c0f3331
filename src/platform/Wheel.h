// The mouse wheel. It zooms a map, like two fingers on a touchscreen. So it works only while the game accepts
// several touches; see Touches::requestMultitouch.
#pragma once

#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "platform/Node.h"

namespace Wheel {

// Calls `listener` for each notch of the wheel while the pointer is over `node`. The wheel reaches only the
// topmost node with touch listeners, and the groups that contain this node.
Subscription listen(Node& node, Callback<void(bool forward)> listener);

void turn(Point pointer, bool forward);  // by one notch

}  // namespace Wheel
