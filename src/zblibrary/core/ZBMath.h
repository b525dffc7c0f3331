// Chance and geometry that the standard library doesn't have.
#pragma once

#include <optional>
#include <random>
#include <vector>

#include "platform/Geometry.h"

using Random = std::mt19937;

struct Weighted {
    double number = 0;
    double freq = 0;  // its chance is freq / the sum of all; not drawn when 0 or less
};

// Nothing when no entry has a chance.
std::optional<double> drawNumberFromDistribution(const std::vector<Weighted>& distribution, Random& random);

// Edges and corners belong to the triangle.
bool pPointInTriangle(Point p, Point t1, Point t2, Point t3);

// Rectangles that only touch intersect.
bool rectIntersectsRect(const Rect& a, const Rect& b);
