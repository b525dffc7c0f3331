// Taps on what lies in a list. A finger that moves on scrolls the list instead.
#pragma once

#include "platform/Callback.h"
#include "platform/Node.h"

void makeTappable(Node& node, Callback<void()> action);
