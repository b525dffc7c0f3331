#include "zblibrary/core/ZBMath.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

std::optional<size_t> weightedRandomIndex(const std::vector<double>& weights, Random& random) {
    double total = 0;
    for (const double weight : weights) total += std::max(0.0, weight);
    double remaining = std::uniform_real_distribution(0.0, total)(random);
    std::optional<size_t> drawn;
    for (size_t i = 0; i < weights.size(); ++i) {
        if (!(weights[i] > 0)) continue;
        drawn = i;  // the last index is returned if rounding errors prevent the `break`
        if (remaining <= weights[i]) break;
        remaining -= weights[i];
    }
    return drawn;
}

std::optional<double> drawNumberFromDistribution(const std::vector<Weighted>& distribution, Random& random) {
    std::vector<double> weights;
    for (const Weighted& entry : distribution) weights.push_back(entry.freq);
    const auto drawn = weightedRandomIndex(weights, random);
    return drawn ? std::optional(distribution[*drawn].number) : std::nullopt;
}

bool pPointInTriangle(Point p, Point t1, Point t2, Point t3) {
    const auto dot = [](Point a, Point b) { return a.x * b.x + a.y * b.y; };
    const Point e0 = t3 - t1, e1 = t2 - t1, e2 = p - t1;
    const double d00 = dot(e0, e0), d01 = dot(e0, e1), d02 = dot(e0, e2), d11 = dot(e1, e1),
                 d12 = dot(e1, e2);
    const double denominator = d00 * d11 - d01 * d01;
    const double u = (d11 * d02 - d01 * d12) / denominator;
    const double v = (d00 * d12 - d01 * d02) / denominator;
    return u >= 0 && v >= 0 && u + v <= 1;
}

bool rectIntersectsRect(const Rect& a, const Rect& b) {
    return b.x <= a.right() && b.right() >= a.x && b.y <= a.bottom() && b.bottom() >= a.y;
}

double normalRandom(double initial, double final, Random& random, int count) {
    double sum = 0;
    for (int i = 0; i < count; ++i)
        sum += initial + (final - initial) * std::uniform_real_distribution(0.0, 1.0)(random);
    return sum / count;
}

Point drawPointOnElipsis(double a, double b, double angleStart, double angleVar, double fi, Random& random) {
    const double t = angleStart + angleVar * std::uniform_real_distribution(0.0, 1.0)(random);
    return rotateVector({a * std::cos(t), b * std::sin(t)}, fi);
}

double vectorNorm(Point vector) { return std::hypot(vector.x, vector.y); }

Point normalizeVector(Point vector) {
    const double norm = vectorNorm(vector);
    return norm > 0 ? vector * (1 / norm) : vector;
}

Point rotateVector(Point v, double angle) {
    const double cosine = std::cos(angle), sine = std::sin(angle);
    return {cosine * v.x - sine * v.y, sine * v.x + cosine * v.y};
}

double distanceBetweenTwoPoints(Point a, Point b) { return vectorNorm(b - a); }

double closestPointOnLineU(Point p, Point from, Point to) {
    const Point line = to - from, offset = p - from;
    const double length = line.x * line.x + line.y * line.y;
    return length > 0 ? (offset.x * line.x + offset.y * line.y) / length : 0;
}

Point closestPointOnLineSegment(Point p, Point from, Point to) {
    return from + (to - from) * std::clamp(closestPointOnLineU(p, from, to), 0.0, 1.0);
}

double distanceToLineSegment(Point p, Point from, Point to) {
    return distanceBetweenTwoPoints(p, closestPointOnLineSegment(p, from, to));
}

double distanceToBox(Point p, Point topLeft, Point topRight, Point bottomLeft, Point bottomRight) {
    return std::min(
        {distanceToLineSegment(p, topLeft, topRight), distanceToLineSegment(p, bottomLeft, bottomRight),
         distanceToLineSegment(p, topLeft, bottomLeft), distanceToLineSegment(p, topRight, bottomRight)});
}

double distanceToRect(Point p, const Rect& r) {
    return distanceToBox(p, {r.x, r.y}, {r.right(), r.y}, {r.x, r.bottom()}, {r.right(), r.bottom()});
}

bool pPointInRect(Point p, Point r1, Point r2, Point r3, Point r4) {
    return pPointInTriangle(p, r1, r2, r3) || pPointInTriangle(p, r1, r3, r4) ||
           pPointInTriangle(p, r2, r3, r4);
}

bool pPointInCircle(Point p, Point center, double radius) {
    const Point offset = p - center;
    return offset.x * offset.x + offset.y * offset.y < radius * radius;
}

int nextPrime(int number) {
    const auto isPrime = [](int n) {
        for (int divisor = 2; divisor * divisor <= n; ++divisor)
            if (n % divisor == 0) return false;
        return n > 1;
    };
    do ++number;
    while (!isPrime(number));
    return number;
}

Bits bitMask(std::initializer_list<bool> bits) {
    Bits mask = 0;
    int index = 0;
    for (const bool bit : bits) mask = setBit(mask, ++index, bit);
    return mask;
}

bool getBit(Bits bits, int index) { return bits >> (index - 1) & 1; }

Bits setBit(Bits bits, int index, bool value) {
    const Bits one = Bits{1} << (index - 1);
    return value ? bits | one : bits & ~one;
}

std::vector<std::pair<int, bool>> bitRange(Bits bits, int first, int last) {
    if (first > last)
        throw std::invalid_argument(
            fmt::format("ZBMath : bitRange : ERROR : index interval [{},{}] is empty.", first, last));
    std::vector<std::pair<int, bool>> range;
    for (int index = first; index <= last; ++index) range.emplace_back(index, getBit(bits, index));
    return range;
}
