// Easing functions: how the speed of an animation changes.
#pragma once

#include <functional>

namespace Easing {

// Converts the elapsed fraction of the time (0 to 1) to the completed fraction of the change.
using Curve = std::function<double(double)>;

double linear(double fraction);

// `in` starts slowly, `out` ends slowly, `inOut` does both. Elastic and Back overshoot there, Bounce bounces.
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
