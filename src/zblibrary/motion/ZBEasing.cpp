#include "zblibrary/motion/ZBEasing.h"

#include <cmath>
#include <utility>

namespace ZBEasing {

double constantFrom(double) { return 0; }

double continuousLoop(double fraction) { return 1 - std::abs(2 * fraction - 1); }

Curve loopEasing(Curve easing) {
    return [=](double part) { return easing(continuousLoop(part)); };
}

Curve zigZagEasings(Curve forth, Curve back) {
    return [=](double part) { return part <= 0.5 ? forth(2 * part) : back(2 - 2 * part); };
}

Curve phaseFracEasing(Curve easing, double phase) {
    return [=](double part) { return easing(part + phase - std::floor(part + phase)); };
}

Curve reverseEasing(Curve easing) {
    return [=](double part) { return easing(1 - part); };
}

Curve mirrorEasing(Curve easing) {
    return [=](double part) { return 1 - easing(part); };
}

Curve chopEasing(Curve easing, double start, double end) {
    const double first = easing(start);
    const double change = easing(end) - first;
    return [=](double part) { return (easing(start + part * (end - start)) - first) / change; };
}

Curve concatEasingsFrac(Curve first, Curve second, double firstFraction) {
    return [=](double part) {
        return part <= firstFraction ? first(part / firstFraction)
                                     : second((part - firstFraction) / (1 - firstFraction));
    };
}

}  // namespace ZBEasing
