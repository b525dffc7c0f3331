// Colours with components from 0 to 255, as in image editors.
#pragma once

#include "platform/Geometry.h"

constexpr Color colorFromBytes(int red, int green, int blue, int alpha = 255) {
    return {static_cast<float>(red) / 255, static_cast<float>(green) / 255, static_cast<float>(blue) / 255,
            static_cast<float>(alpha) / 255};
}
