#include "platform/Easing.h"

#include <cmath>
#include <numbers>

namespace Easing {

namespace {

using std::numbers::pi;

// Robert Penner's easing functions. Only the `in` forms are written out; the others are derived from them.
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
double farBack(double t) { return back(t, 1.70158 * 1.525); }

double bounce(double t) {
    const double left = (1 - t) * 2.75;  // remaining time; 1 is half the width of the highest bounce
    const auto below = [&](double middle, double height) {
        return 1 - height - (left - middle) * (left - middle);
    };
    if (left < 1) return below(0, 0);
    if (left < 2) return below(1.5, 0.75);
    if (left < 2.5) return below(2.25, 0.9375);
    return below(2.625, 0.984375);
}

using Start = double (*)(double);

double end(Start start, double t) { return 1 - start(1 - t); }
double both(Start start, double t) { return t < 0.5 ? start(2 * t) / 2 : 1 - start(2 - 2 * t) / 2; }

}  // namespace

double linear(double fraction) { return fraction; }

#define FORMS(Name, start, startOfBoth)                        \
    double in##Name(double part) { return start(part); }       \
    double out##Name(double part) { return end(start, part); } \
    double inOut##Name(double part) { return both(startOfBoth, part); }

FORMS(Quad, quad, quad)
FORMS(Cubic, cubic, cubic)
FORMS(Quart, quart, quart)
FORMS(Quint, quint, quint)
FORMS(Expo, expo, expo)
FORMS(Sine, sine, sine)
FORMS(Circ, circ, circ)
FORMS(Elastic, elastic, longElastic)
FORMS(Back, back, farBack)
FORMS(Bounce, bounce, bounce)

#undef FORMS

}  // namespace Easing
