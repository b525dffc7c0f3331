// What fills a rectangle or the whole screen.
#pragma once

#include <memory>
#include <variant>

#include "platform/Shape.h"
#include "zblibrary/style/TiledImage.h"

struct BackgroundStyle {
    std::variant<Color, Gradient, ImageParams, TiledImage::Params> fill;
    bool constrainScale = false;  // an image keeps its size instead of covering the screen
};

// Colours and tiles cover `size` around the origin; left out, whatever it is lies over the visible screen.
std::unique_ptr<Node> newBackground(const BackgroundStyle& style, Size size = {});
