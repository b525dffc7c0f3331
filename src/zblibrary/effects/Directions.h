// Directions of particles: degrees, clockwise. 0 points up.
#pragma once

#include <cmath>
#include <numbers>

#include "platform/Geometry.h"

inline Point unitVector(double degrees) {
    const double angle = degrees * std::numbers::pi / 180;
    return {std::sin(angle), -std::cos(angle)};
}

// Returns the direction in which `delta` points, for example 90 for right. (0, 0) also gives 90.
inline double angleOf(Point delta) { return std::atan2(delta.y, delta.x) * 180 / std::numbers::pi + 90; }
