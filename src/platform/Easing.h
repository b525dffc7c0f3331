// Easing functions: how the speed of an animation changes.
#pragma once

#include <functional>

namespace Easing {

// Converts the elapsed fraction of the time (0 to 1) to the completed fraction of the change.
using Curve = std::function<double(double)>;

double linear(double part);

// `in` starts slowly, `out` ends slowly, `inOut` does both. Elastic and Back overshoot there, Bounce bounces.
double inQuad(double part);
double outQuad(double part);
double inOutQuad(double part);
double inCubic(double part);
double outCubic(double part);
double inOutCubic(double part);
double inQuart(double part);
double outQuart(double part);
double inOutQuart(double part);
double inQuint(double part);
double outQuint(double part);
double inOutQuint(double part);
double inExpo(double part);
double outExpo(double part);
double inOutExpo(double part);
double inSine(double part);
double outSine(double part);
double inOutSine(double part);
double inCirc(double part);
double outCirc(double part);
double inOutCirc(double part);
double inElastic(double part);
double outElastic(double part);
double inOutElastic(double part);
double inBack(double part);
double outBack(double part);
double inOutBack(double part);
double inBounce(double part);
double outBounce(double part);
double inOutBounce(double part);

}  // namespace Easing
