// Changes the colours of nodes: the fill of shapes, the letters of texts (not their shadows), and the tint of
// all other nodes. A shape that is filled with tiles has no fill colour, so its tint is changed instead.
#pragma once

#include <optional>

#include "platform/Callback.h"
#include "platform/Tween.h"

// `a` is the alpha of the colour, not `Node::alpha`. Without `a`, the old alpha of the colour stays.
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

// Animates the colour of a node, or of all nodes in a group. Without `from.a`, the alpha of the colours
// doesn't change. Without `to.a`, the alpha stays at `from.a`.
[[nodiscard]] Tween colorTransition(Node& node, ColorTransition transition = {});

// Sets the colour of a node, or of all nodes in a group and its nested groups. Doesn't tint the group
// itself, because this tint would only be multiplied with the colours of the nodes.
void setGroupFillColor(Node& node, const FillColor& color);
