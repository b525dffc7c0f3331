// Chance, plane geometry and single bits, as far as the standard library doesn't have them. Angles are
// radians here.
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

// The place of one weight; its chance is the weight / the sum of all. Nothing when none is above 0.
std::optional<size_t> weightedRandomIndex(const std::vector<double>& weights, Random& random);

struct Weighted {
    double number = 0;
    double freq = 0;  // its chance is freq / the sum of all; not drawn when 0 or less
};

// Nothing when no entry has a chance.
std::optional<double> drawNumberFromDistribution(const std::vector<Weighted>& distribution, Random& random);

// The mean of `count` draws: nearly normal, around the middle between the two.
double normalRandom(double initial, double final, Random& random, int count = 25);

// A point of the ellipse with the half axes `a` and `b`, turned by `fi`; its place on the line is drawn
// between `angleStart` and `angleStart + angleVar`.
Point drawPointOnElipsis(double a, double b, double angleStart, double angleVar, double fi, Random& random);

inline constexpr double kRadiansToDegrees = 180 / std::numbers::pi;
inline constexpr double kDegreesToRadians = std::numbers::pi / 180;

double vectorNorm(Point vector);
Point normalizeVector(Point vector);  // a vector without length stays as it is
Point rotateVector(Point vector, double angle);

double distanceBetweenTwoPoints(Point a, Point b);

// Where the nearest point to `p` lies on the line through both: 0 at `from`, 1 at `to`.
double closestPointOnLineU(Point p, Point from, Point to);
Point closestPointOnLineSegment(Point p, Point from, Point to);
double distanceToLineSegment(Point p, Point from, Point to);

// To the nearest edge, from inside too.
double distanceToBox(Point p, Point topLeft, Point topRight, Point bottomLeft, Point bottomRight);
double distanceToRect(Point p, const Rect& rect);

bool pPointInRect(Point p, Point r1, Point r2, Point r3, Point r4);  // its corners in a row, edges included
bool pPointInCircle(Point p, Point center, double radius);           // the rim lies outside

// Edges and corners belong to the triangle.
bool pPointInTriangle(Point p, Point t1, Point t2, Point t3);

// Rectangles that only touch intersect.
bool rectIntersectsRect(const Rect& a, const Rect& b);

int nextPrime(int number);  // the smallest one above it

// Bits of a whole number; bit 1 is the lowest.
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

// Each index with its bit.
std::vector<std::pair<int, bool>> bitRange(Bits bits, int first, int last);
inline std::vector<std::pair<int, bool>> bitRange(Bits bits, int last) { return bitRange(bits, 1, last); }
