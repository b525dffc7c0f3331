// The wheel of a mouse, which does on a computer what two fingers do on a phone. It turns only while several
// fingers count; see Touches::requestMultitouch.
#pragma once

#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "platform/Node.h"

namespace Wheel {

// Told of each notch while the pointer is over `node` and nothing that lies above it takes touches there.
Subscription listen(Node& node, Callback<void(bool forward)> listener);

void turn(Point pointer, bool forward);  // by one notch; what a window does

}  // namespace Wheel
