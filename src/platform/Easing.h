// Easing functions: how the speed of an animation changes.
#pragma once

#include <functional>

namespace Easing {

// Receives the elapsed fraction of the animation's time (0 to 1). Returns the completed fraction of the
// change: 0.25 if a node has moved a quarter of its way.
using Curve = std::function<double(double)>;

double linear(double fraction);

// `in` functions start slowly, `out` functions end slowly, and `inOut` functions do both. In the slow phase,
// Elastic and Back also go beyond the start or end value, and Bounce bounces.
double inQuad(double fraction);
double outQuad(double fraction);
double inOutQuad(double fraction);
double inCubic(double fraction);
double outCubic(double fraction);
double inOutCubic(double fraction);
double inQuart(double fraction);
double outQuart(double fraction);
double inOutQuart(double fraction);
double inQuint(double fraction);
double outQuint(double fraction);
double inOutQuint(double fraction);
double inExpo(double fraction);
double outExpo(double fraction);
double inOutExpo(double fraction);
double inSine(double fraction);
double outSine(double fraction);
double inOutSine(double fraction);
double inCirc(double fraction);
double outCirc(double fraction);
double inOutCirc(double fraction);
double inElastic(double fraction);
double outElastic(double fraction);
double inOutElastic(double fraction);
double inBack(double fraction);
double outBack(double fraction);
double inOutBack(double fraction);
double inBounce(double fraction);
double outBounce(double fraction);
double inOutBounce(double fraction);

}  // namespace Easing
