// Something over the whole screen: as long as it is there, what lies beneath hears neither a finger nor the
// back key.
#pragma once

#include "platform/Listeners.h"
#include "platform/Node.h"

class InputBlocker : public Group {
public:
    InputBlocker();

private:
    const Subscription backKey_;
};
