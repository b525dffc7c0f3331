// Calls `action` when the player taps the node. If the finger moves too far for a tap, the node releases the
// touch, and `action` isn't called.
#pragma once

#include "platform/Callback.h"
#include "platform/Node.h"

void makeTappable(Node& node, Callback<void()> action);
