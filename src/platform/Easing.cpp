#include "platform/Easing.h"

#include <cmath>
#include <numbers>

namespace Easing {

namespace {

using std::numbers::pi;

// Robert Penner's easing functions. Only the `in` variants are written out. `outOf` and `inOutOf` derive the
// other variants from them.
double quad(double t) { return t * t; }
double cubic(double t) { return t * t * t; }
double quart(double t) { return t * t * t * t; }
double quint(double t) { return t * t * t * t * t; }
double expo(double t) { return t <= 0 ? 0 : std::exp2(10 * (t - 1)); }
double sine(double t) { return 1 - std::sin((1 - t) * pi / 2); }
double circ(double t) { return 1 - std::sqrt(1 - t * t); }

double elastic(double t, double period) {
    if (t <= 0 || t >= 1) return t;
    return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * pi / period);
}
double elastic(double t) { return elastic(t, 0.3); }
double longElastic(double t) { return elastic(t, 0.45); }

double back(double t, double overshoot) { return t * t * (t + overshoot * (t - 1)); }
double back(double t) { return back(t, 1.70158); }
double largeBack(double t) { return back(t, 1.70158 * 1.525); }

double bounce(double t) {
    // The whole animation takes 2.75 time units: 0.25, 0.5 and 1 for three bounces, and 1 for the rise to the
    // end value.
    const double remaining = (1 - t) * 2.75;
    const auto arc = [&](double middle, double height) {
        return 1 - height - (remaining - middle) * (remaining - middle);
    };
    if (remaining < 1) return arc(0, 0);
    if (remaining < 2) return arc(1.5, 0.75);
    if (remaining < 2.5) return arc(2.25, 0.9375);
    return arc(2.625, 0.984375);
}

using InCurve = double (*)(double);

double outOf(InCurve in, double t) { return 1 - in(1 - t); }
double inOutOf(InCurve in, double t) { return t < 0.5 ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2; }

}  // namespace

double linear(double fraction) { return fraction; }

#define EASINGS(Name, curve, curveOfInOut)                               \
    double in##Name(double fraction) { return curve(fraction); }         \
    double out##Name(double fraction) { return outOf(curve, fraction); } \
    double inOut##Name(double fraction) { return inOutOf(curveOfInOut, fraction); }

EASINGS(Quad, quad, quad)
EASINGS(Cubic, cubic, cubic)
EASINGS(Quart, quart, quart)
EASINGS(Quint, quint, quint)
EASINGS(Expo, expo, expo)
EASINGS(Sine, sine, sine)
EASINGS(Circ, circ, circ)
EASINGS(Elastic, elastic, longElastic)
EASINGS(Back, back, largeBack)
EASINGS(Bounce, bounce, bounce)

#undef EASINGS

}  // namespace Easing
