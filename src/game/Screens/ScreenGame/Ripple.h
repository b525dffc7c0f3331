// Circles that spread from a cell where no site was found. The nearer the closest hidden site is, the more
// circles there are, and the larger and whiter they are. Removes itself after the last one.
#pragma once

#include "platform/Node.h"
#include "platform/Tween.h"
#include "zblibrary/motion/Tasks.h"

class Ripple : public Group {
public:
    explicit Ripple(int distance);  // cells to the closest hidden site, from 1 to 10

private:
    Tasks<Tween> tweens_;
};
