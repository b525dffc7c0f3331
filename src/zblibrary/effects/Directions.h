// Directions of what flies: degrees clockwise from straight up.
#pragma once

#include <cmath>
#include <numbers>

#include "platform/Geometry.h"

inline Point unitVector(double degrees) {
    const double angle = degrees * std::numbers::pi / 180;
    return {std::sin(angle), -std::cos(angle)};
}

// 90 for a way without length.
inline double angleOf(Point delta) { return std::atan2(delta.y, delta.x) * 180 / std::numbers::pi + 90; }
