// Texts that tell of a hit and are gone a moment later.
#pragma once

#include <string>

#include "platform/Node.h"
#include "zblibrary/style/TextStyle.h"

namespace FloatingTexts {

struct Floating {
    const TextStyle& style;
    std::string label;
    Point position;           // it begins a little to either side
    double deltaY;            // units down; less than 0: up
    double time;              // ms on the way
    double fadeTime;          // ms after that
    double initialAlpha = 1;  // full at the end of the way
};
Node& floatAway(Group& layer, const Floating& text);

// Shrinks to its size all at once, and fades within `fadeTime` ms.
void shrinkIn(Group& layer, Point position, const TextStyle& style, const char* label, double fadeTime);

}  // namespace FloatingTexts
