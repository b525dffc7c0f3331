// Covers the whole screen. While it exists, nothing below it receives touches or the back key.
#pragma once

#include "platform/Listeners.h"
#include "platform/Node.h"

class InputBlocker : public Group {
public:
    InputBlocker();

private:
    const Subscription backKey_;
};
