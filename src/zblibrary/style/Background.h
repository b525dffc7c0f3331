// A colour, a gradient, an image or tiles as the background of a panel or the whole screen.
#pragma once

#include <memory>
#include <variant>

#include "platform/Optional.h"
#include "platform/Shape.h"
#include "zblibrary/style/TiledImage.h"

struct BackgroundStyle {
    std::variant<Color, Gradient, ImageParams, TiledImage::Params> fill;
    bool constrainScale = false;  // images keep their own size
};

// Creates a background of this size with its centre at the origin. Without `size`, the background covers the
// visible screen and is centred on it. There are two exceptions that may not cover the screen: images with
// `constrainScale`, and tiled images whose `tiling` has its own size or number of tiles.
std::unique_ptr<Node> newBackground(const BackgroundStyle& style, Optional<Size> size = {});
