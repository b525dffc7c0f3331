// Builds new ways of easing out of others.
#pragma once

#include "platform/Easing.h"

namespace ZBEasing {

using Easing::Curve;

double constantFrom(double fraction);  // stays at the start

// Forth in the first half of the time, back in the second.
double continuousLoop(double fraction);
Curve loopEasing(Curve easing);
Curve zigZagEasings(Curve forth, Curve back);

// Begins at `phase`, a part of the time, and wraps around.
Curve phaseFracEasing(Curve easing, double phase);

Curve reverseEasing(Curve easing);  // from its end to its start
Curve mirrorEasing(Curve easing);   // from the end of the change to its start

// Only the stretch between two parts of its time, drawn out to the whole change. The easing must change
// there.
Curve chopEasing(Curve easing, double start, double end);

// One after the other, each from the start of the change to its end.
Curve concatEasingsFrac(Curve first, Curve second, double firstFraction = 0.5);

}  // namespace ZBEasing
