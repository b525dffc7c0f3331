// Backgrounds for rectangles or the whole screen.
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
// visible screen and is centred on it. Images with `constrainScale` always keep their own size. Tiled images
// with their own size in `tiling` keep it if `size` is missing.
std::unique_ptr<Node> newBackground(const BackgroundStyle& style, Optional<Size> size = {});
