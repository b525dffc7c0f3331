#pragma once

#include <string>
#include <vector>

#include "platform/Geometry.h"

struct TextStyle {
    std::string font;  // default: assets/Fonts/default.ttf
    double size = 16;
    Color color;

    // A copy of the text, drawn behind it.
    struct Shadow {
        Point offset;
        Color color{0, 0, 0, 1};
        std::string font;  // default: font of the text
        double size = 0;   // 0: size of the text
    };
    std::vector<Shadow> shadows;  // each one is drawn behind the previous one
};
