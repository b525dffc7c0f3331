// Taps on what lies in a list. A finger that moves on scrolls the list instead.
#pragma once

#include <functional>

#include "platform/Node.h"

void answerTaps(Node& node, std::function<void()> action);
