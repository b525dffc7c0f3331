// Maps content units to pixels. A game is designed for a content of fixed size, such as 480 x 320 units. This
// content is centred on the screen and scaled until it fits, with the same scale in both directions.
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
    Rect visible;             // content units; often larger than `content()`, so x or y may be negative
    Rect drawn;               // `visible` plus the area under a system bar at the bottom
    std::string_view suffix;  // suffix of the picture files for this scale, such as "-ipad"
    double pictureScale = 1;  // pixels per content unit in these files
};

// Sets the size for which the game is designed. Call it before `setPixelSize`.
void configure(Size content, Suffixes suffixes = kSuffixes);
Size content();

Geometry geometryFor(Size pixels);

// Sets the size of the screen. Call it before you position anything. If the window is resized later, nodes
// keep their positions, and the whole picture is scaled.
void setPixelSize(Size pixels);
const Geometry& geometry();

// These functions return a position in the visible area. The arguments are its horizontal and its vertical
// distance from a corner, or from the centre.
Point fromTopLeft(double distance, double fromTop);
Point fromTopRight(double distance, double fromTop);
Point fromBottomLeft(double distance, double fromBottom);
Point fromBottomRight(double distance, double fromBottom);
Point fromCenter(double right, double down);

}  // namespace Screen
