// Colours of what is already on the screen: the fill of a shape, the letters of a text without their shadows,
// and the tint of a picture.
#pragma once

#include <optional>

#include "platform/Callback.h"
#include "platform/Tween.h"

// One without an alpha leaves that of the thing alone.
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
    Callback<void()> onComplete;
};

// The alpha changes only when both colours have one, and stays at the first one's when that alone has.
[[nodiscard]] Tween colorTransition(Node& node, ColorTransition transition = {});

// Of everything in a group, however deep it lies. The group's own tint only multiplies what is there.
void setGroupFillColor(Node& node, const FillColor& color);
