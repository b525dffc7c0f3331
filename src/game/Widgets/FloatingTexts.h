// Short texts that appear for a moment, for example the damage of a hit.
#pragma once

#include <string>

#include "platform/Node.h"
#include "zblibrary/style/TextStyle.h"

namespace FloatingTexts {

struct Floating {
    const TextStyle& style;
    std::string label;
    Point position;           // start of the movement; a small random offset to the left or right is added
    double deltaY;            // movement in units; positive: down, negative: up
    double time;              // length of the movement in ms
    double fadeTime;          // ms to fade out after the movement
    double initialAlpha = 1;  // opacity at the start; increases to 1 during the movement
};
Node& floatAway(Group& layer, const Floating& text);

// Shrinks the text quickly from three times its size, then fades it out within `fadeTime` ms.
void shrinkIn(Group& layer, Point position, const TextStyle& style, const char* label, double fadeTime);

}  // namespace FloatingTexts
