// How content units lie on the screen: one scale for both directions, the content in the middle.
#pragma once

#include <array>
#include <string>
#include <string_view>

#include "platform/Geometry.h"

namespace Screen {

// Of the picture files for one, two and four pixels in a content unit.
using Suffixes = std::array<std::string, 3>;
inline const Suffixes kSuffixes{"", "-ipad", "-ipadhd"};

struct Geometry {
    double scale = 1;         // pixels in a content unit
    Rect visible;             // content units; reaches beyond the content on two sides, so x or y may be < 0
    Rect drawn;               // and what lies below it, under a bar of the device
    std::string_view suffix;  // of the picture files drawn for this scale
    double pictureScale = 1;  // pixels in a content unit of those files
};

// What the whole program is laid out for; before the first `start`.
void configure(Size content, Suffixes suffixes = kSuffixes);
Size content();

Geometry geometryFor(Size pixels);

// Before anything is laid out. A window that is resized later keeps `visible`, and only rescales the picture.
void start(Size pixels);
const Geometry& geometry();

// Places on the visible screen, so many units away from its sides or its middle.
Point fromLeft(double distance, double fromTop);
Point fromRight(double distance, double fromTop);
Point fromBottomLeft(double distance, double fromBottom);
Point fromBottomRight(double distance, double fromBottom);
Point fromCenter(double right, double down);

}  // namespace Screen
