// Circles that spread from a cell where no site was found. Close to a hidden site, there are more circles,
// and they are larger and whiter. Removes itself after the last circle.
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
