// What fills a rectangle or the whole screen.
#pragma once

#include <memory>
#include <variant>

#include "platform/Optional.h"
#include "platform/Shape.h"
#include "zblibrary/style/TiledImage.h"

struct BackgroundStyle {
    std::variant<Color, Gradient, ImageParams, TiledImage::Params> fill;
    bool constrainScale = false;  // an image keeps its size
};

// Covers `size` around the origin. Left out, it lies over the middle of the visible screen: tiles in their
// own size, if they have one, and all others so large that they cover it.
std::unique_ptr<Node> newBackground(const BackgroundStyle& style, Optional<Size> size = {});
