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

// Starts in the middle of the curve, and continues from its beginning when it ends. `phase` is the start as a
// fraction: with 0.25, the first quarter of the curve comes last.
Curve phaseFracEasing(Curve easing, double phase);

Curve reverseEasing(Curve easing);  // runs the curve backward
Curve mirrorEasing(Curve easing);   // 1 minus the value of the curve

// Uses only the section from `start` to `end`, two fractions of the time. Stretches it to the whole time and
// to values from 0 to 1. The curve must have different values at `start` and `end`.
Curve chopEasing(Curve easing, double start, double end);

// Runs `first` and then `second`. Each is a complete curve, so the value goes from 0 to 1 twice.
// `firstFraction` is the fraction of the time for `first`.
Curve concatEasingsFrac(Curve first, Curve second, double firstFraction = 0.5);

}  // namespace ZBEasing
