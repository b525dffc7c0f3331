// Directions of what flies: degrees clockwise from straight up.
#pragma once

#include <cmath>
#include <numbers>

#include "platform/Geometry.h"

inline Point towards(double degrees) {
    const double angle = degrees * std::numbers::pi / 180;
    return {std::sin(angle), -std::cos(angle)};
}

// 90 for a way without length.
inline double directionOf(Point way) { return std::atan2(way.y, way.x) * 180 / std::numbers::pi + 90; }
