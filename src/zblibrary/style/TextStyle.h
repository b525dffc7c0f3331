// The look of a text.
#pragma once

#include <string>
#include <vector>

#include "platform/Geometry.h"

struct TextStyle {
    std::string font;  // left out: the system's own
    double size = 16;
    Color color;

    // The same text again, below this one.
    struct Shadow {
        Point offset;
        Color color{0, 0, 0, 1};
        std::string font;  // left out: that of the text
        double size = 0;   // 0: that of the text
    };
    std::vector<Shadow> shadows;  // each below the one before
};
