// Maps content units to pixels. The content is centred, with the same scale in both directions.
#pragma once

#include <array>
#include <string>
#include <string_view>

#include "platform/Geometry.h"

namespace Screen {

// Suffixes of the picture files with one, two and four pixels per content unit.
using Suffixes = std::array<std::string, 3>;
inline const Suffixes kSuffixes{"", "-ipad", "-ipadhd"};

struct Geometry {
    double scale = 1;         // pixels per content unit
    Rect visible;             // content units; can be larger than the content, so x or y may be negative
    Rect drawn;               // `visible` plus the area under a system bar at the bottom
    std::string_view suffix;  // of the picture files for this scale
    double pictureScale = 1;  // pixels per content unit in these files
};

// Sets the size for which the game is designed. Call it before the first `start`.
void configure(Size content, Suffixes suffixes = kSuffixes);
Size content();

Geometry geometryFor(Size pixels);

// Call it before you position anything. If the window is resized later, the picture is only scaled.
void setPixelSize(Size pixels);
const Geometry& geometry();

// These functions convert distances from the sides or the centre of the visible area to a position.
Point fromTopLeft(double distance, double fromTop);
Point fromTopRight(double distance, double fromTop);
Point fromBottomLeft(double distance, double fromBottom);
Point fromBottomRight(double distance, double fromBottom);
Point fromCenter(double right, double down);

}  // namespace Screen
