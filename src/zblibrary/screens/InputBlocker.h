// Covers the whole screen. While it exists, nothing below it receives touches. It also blocks the back key,
// except for screens and popups that open later.
#pragma once

#include "platform/Listeners.h"
#include "platform/Node.h"

class InputBlocker : public Group {
public:
    InputBlocker();

private:
    const Subscription backKey_;
};
