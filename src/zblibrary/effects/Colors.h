// Colours of what is already on the screen.
#pragma once

#include <functional>
#include <optional>

#include "platform/Tween.h"

// One without an alpha leaves that of the node alone.
struct FillColor {
    float r = 1;
    float g = 1;
    float b = 1;
    std::optional<float> a;
};

struct ColorTransition {
    FillColor from{1, 1, 1, 1};
    FillColor to{0, 0, 0, 1};
    double time = 1000;  // ms
    double delay = 0;
    Easing::Curve easing = Easing::linear;
    std::function<void()> onComplete;
};

// The alpha changes only when both colours have one, and stays at the first one's when that alone has.
[[nodiscard]] Tween colorTransition(Node& node, ColorTransition how = {});

// The tint of a group only multiplies what lies in it. This is the colour of everything in it that has no
// children, however deep it lies.
void setGroupFillColor(Node& node, const Color& color);
