// Random numbers, 2D geometry and single bits. Angles are in radians.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <numbers>
#include <optional>
#include <random>
#include <utility>
#include <vector>

#include "platform/Geometry.h"

using Random = std::mt19937;

// Returns a random index. Its probability is its weight divided by the sum of all positive weights. Indexes
// with a weight of 0 or less are never chosen. Returns nullopt if no weight is positive.
std::optional<size_t> weightedRandomIndex(const std::vector<double>& weights, Random& random);

struct Weighted {
    double number = 0;
    double freq = 0;  // weight; 0 or less: the number is never chosen
};

// Returns one of the numbers at random, or nullopt if all weights are 0 or less.
std::optional<double> drawNumberFromDistribution(const std::vector<Weighted>& distribution, Random& random);

// Returns the mean of `count` random numbers between `initial` and `final`. Most results are near the middle,
// almost like in a normal distribution.
double normalRandom(double initial, double final, Random& random, int count = 25);

// Returns a random point on the edge of an ellipse with the semi-axes `a` and `b`. The point is
// (a cos t, b sin t), with t between `angleStart` and `angleStart + angleVar`, rotated by `fi` radians.
Point drawPointOnElipsis(double a, double b, double angleStart, double angleVar, double fi, Random& random);

inline constexpr double kRadiansToDegrees = 180 / std::numbers::pi;
inline constexpr double kDegreesToRadians = std::numbers::pi / 180;

double vectorNorm(Point vector);
Point normalizeVector(Point vector);  // a zero vector isn't changed
Point rotateVector(Point vector, double angle);

double distanceBetweenTwoPoints(Point a, Point b);

// Returns where the point closest to `p` is on the line through `from` and `to`: 0 at `from`, 1 at `to`,
// negative before `from`, and above 1 after `to`.
double closestPointOnLineU(Point p, Point from, Point to);
Point closestPointOnLineSegment(Point p, Point from, Point to);
double distanceToLineSegment(Point p, Point from, Point to);

// These functions return the distance to the nearest edge. So the result isn't 0 if `p` is inside.
double distanceToBox(Point p, Point topLeft, Point topRight, Point bottomLeft, Point bottomRight);
double distanceToRect(Point p, const Rect& rect);

// `r1` to `r4` are the corners in order around the rectangle. Points on an edge count as inside.
bool pPointInRect(Point p, Point r1, Point r2, Point r3, Point r4);
bool pPointInCircle(Point p, Point center, double radius);  // points on the edge count as outside

// Points on an edge or corner count as inside.
bool pPointInTriangle(Point p, Point t1, Point t2, Point t3);

// Rectangles that only touch also intersect.
bool rectIntersectsRect(const Rect& a, const Rect& b);

int nextPrime(int number);  // the smallest prime above `number`

// Functions for the single bits of a number. The lowest bit has the index 1.
using Bits = std::uint64_t;
Bits bitMask(std::initializer_list<bool> bits);
bool getBit(Bits bits, int index);
Bits setBit(Bits bits, int index, bool value);
inline Bits andBit(Bits bits, int index, bool value) {
    return setBit(bits, index, getBit(bits, index) && value);
}
inline Bits orBit(Bits bits, int index, bool value) {
    return setBit(bits, index, getBit(bits, index) || value);
}
inline Bits xorBit(Bits bits, int index, bool value) {
    return setBit(bits, index, getBit(bits, index) != value);
}
inline Bits xandBit(Bits bits, int index, bool value) {
    return setBit(bits, index, getBit(bits, index) == value);
}

// Returns pairs of index and bit, from `first` to `last`.
std::vector<std::pair<int, bool>> bitRange(Bits bits, int first, int last);
inline std::vector<std::pair<int, bool>> bitRange(Bits bits, int last) { return bitRange(bits, 1, last); }
