// Circles that spread from where the balloon has looked in vain: the nearer a hidden site, the more of them,
// the wider and the whiter. It removes itself after the last.
#pragma once

#include "platform/Node.h"
#include "platform/Tween.h"
#include "zblibrary/motion/Tasks.h"

class Ripple : public Group {
public:
    explicit Ripple(int distance);  // to the site, in cells: 1 to 10

private:
    Tasks<Tween> tweens_;
};
