#include "zblibrary/core/ZBMath.h"

#include <algorithm>

std::optional<double> drawNumberFromDistribution(const std::vector<Weighted>& distribution, Random& random) {
    double total = 0;
    for (const Weighted& entry : distribution) total += std::max(entry.freq, 0.0);
    double rest = std::uniform_real_distribution(0.0, total)(random);
    std::optional<double> drawn;
    for (const Weighted& entry : distribution) {
        if (entry.freq <= 0) continue;
        drawn = entry.number;  // stays the last one when rounding leaves a rest
        if (rest <= entry.freq) break;
        rest -= entry.freq;
    }
    return drawn;
}

bool pPointInTriangle(Point p, Point t1, Point t2, Point t3) {
    const auto dot = [](Point a, Point b) { return a.x * b.x + a.y * b.y; };
    const Point e0 = t3 - t1, e1 = t2 - t1, e2 = p - t1;
    const double d00 = dot(e0, e0), d01 = dot(e0, e1), d02 = dot(e0, e2), d11 = dot(e1, e1),
                 d12 = dot(e1, e2);
    const double size = d00 * d11 - d01 * d01;
    const double u = (d11 * d02 - d01 * d12) / size;
    const double v = (d00 * d12 - d01 * d02) / size;
    return u >= 0 && v >= 0 && u + v <= 1;
}

bool rectIntersectsRect(const Rect& a, const Rect& b) {
    return b.x <= a.right() && b.right() >= a.x && b.y <= a.bottom() && b.bottom() >= a.y;
}
