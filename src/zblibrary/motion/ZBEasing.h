// Builds new easing curves from others.
#pragma once

#include "platform/Easing.h"

namespace ZBEasing {

using Easing::Curve;

double constantFrom(double fraction);  // always 0, so the animated value doesn't change

// These curves run forward in the first half of the time, and backward in the second half.
double continuousLoop(double fraction);
Curve loopEasing(Curve easing);
Curve zigZagEasings(Curve forth, Curve back);

// Starts at `phase`, a fraction of the curve. At the end of the curve, continues with the skipped beginning.
// With a `phase` of 0.25, the first quarter of the curve comes last.
Curve phaseFracEasing(Curve easing, double phase);

Curve reverseEasing(Curve easing);  // easing(1 - fraction)
Curve mirrorEasing(Curve easing);   // 1 - easing(fraction)

// Cuts a section out of the curve, from `start` to `end` (fractions of the time). The section is stretched,
// so that it takes the whole time and its values go from 0 to 1. The curve must have different values at
// `start` and `end`.
Curve chopEasing(Curve easing, double start, double end);

// Runs `first` and then `second`. Each is a complete curve, so the value goes from 0 to 1 twice.
// `firstFraction` is the fraction of the time for `first`.
Curve concatEasingsFrac(Curve first, Curve second, double firstFraction = 0.5);

}  // namespace ZBEasing
