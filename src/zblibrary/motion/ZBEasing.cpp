#include "zblibrary/motion/ZBEasing.h"

#include <cmath>
#include <utility>

namespace ZBEasing {

double constantFrom(double) { return 0; }

double continuousLoop(double fraction) { return 1 - std::abs(2 * fraction - 1); }

Curve loopEasing(Curve easing) {
    return [=](double fraction) { return easing(continuousLoop(fraction)); };
}

Curve zigZagEasings(Curve forth, Curve back) {
    return [=](double fraction) { return fraction <= 0.5 ? forth(2 * fraction) : back(2 - 2 * fraction); };
}

Curve phaseFracEasing(Curve easing, double phase) {
    return [=](double fraction) { return easing(fraction + phase - std::floor(fraction + phase)); };
}

Curve reverseEasing(Curve easing) {
    return [=](double fraction) { return easing(1 - fraction); };
}

Curve mirrorEasing(Curve easing) {
    return [=](double fraction) { return 1 - easing(fraction); };
}

Curve chopEasing(Curve easing, double start, double end) {
    const double first = easing(start);
    const double change = easing(end) - first;
    return [=](double fraction) { return (easing(start + fraction * (end - start)) - first) / change; };
}

Curve concatEasingsFrac(Curve first, Curve second, double firstFraction) {
    return [=](double fraction) {
        return fraction <= firstFraction ? first(fraction / firstFraction)
                                         : second((fraction - firstFraction) / (1 - firstFraction));
    };
}

}  // namespace ZBEasing
