// Colours as painting programs name them.
#pragma once

#include "platform/Geometry.h"

// Each from 0 to 255.
constexpr Color colorFromBytes(int red, int green, int blue, int alpha = 255) {
    return {static_cast<float>(red) / 255, static_cast<float>(green) / 255, static_cast<float>(blue) / 255,
            static_cast<float>(alpha) / 255};
}
