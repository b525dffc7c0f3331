// How content units lie on the screen: one scale for both directions, the content in the middle.
#pragma once

#include <string_view>

#include "platform/Geometry.h"

namespace Screen {

inline constexpr Size kContent{480, 320};

struct Geometry {
    double scale = 1;         // pixels in a content unit
    Rect visible;             // content units; reaches beyond the content on two sides, so x or y may be < 0
    std::string_view suffix;  // of the picture files drawn for this scale
    double pictureScale = 1;  // pixels in a content unit of those files
};

Geometry geometryFor(Size pixels, Size content = kContent);

// Before anything is laid out. A window that is resized later keeps `visible`, and only rescales the picture.
void start(Size pixels);
const Geometry& geometry();

}  // namespace Screen
