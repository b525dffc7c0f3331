#include "platform/Screen.h"

#include <algorithm>
#include <utility>

#include "platform/Checked.h"
#include "platform/Device.h"

namespace Screen {

namespace {

// If pictures must be enlarged by more than this factor, the files with the next higher resolution are used.
constexpr double kMaxStretch = 1.5;

// Returns the height of the bar that the system draws over the lower edge of the screen. Only the Kindle Fire
// has such a bar.
double systemBarHeight() { return deviceInfo.model == "Kindle Fire" ? 10 : 0; }

struct Layout {
    Size content{480, 320};
    Suffixes suffixes = kSuffixes;
};
Layout& layout() {
    static Layout layout;  // local, so that global objects can use it before `main` starts
    return layout;
}

Geometry& current() {
    static Geometry geometry = geometryFor(content());
    return geometry;
}

}  // namespace

void configure(Size content, Suffixes suffixes) {
    for (const double side : {content.width, content.height})
        checked(side, "Screen: a side of the content", 1);
    layout() = {content, std::move(suffixes)};
    current() = geometryFor(content);
}

Size content() { return layout().content; }

Geometry geometryFor(Size pixels) {
    const auto& [content, suffixes] = layout();
    const double scale = std::min(pixels.width / content.width, pixels.height / content.height);
    const double width = pixels.width / scale;
    const double height = pixels.height / scale;
    double pictureScale = 1;
    size_t resolution = 0;
    for (; resolution + 1 < suffixes.size() && scale > pictureScale * kMaxStretch; ++resolution)
        pictureScale *= 2;
    const Point corner{(content.width - width) / 2, (content.height - height) / 2};
    return {.scale = scale,
            .visible = {corner.x, corner.y, width, height - systemBarHeight()},
            .drawn = {corner.x, corner.y, width, height},
            .suffix = suffixes[resolution],
            .pictureScale = pictureScale};
}

void setPixelSize(Size pixels) { current() = geometryFor(pixels); }
const Geometry& geometry() { return current(); }

Point fromTopLeft(double distance, double fromTop) {
    const Rect& screen = geometry().visible;
    return {screen.x + distance, screen.y + fromTop};
}
Point fromTopRight(double distance, double fromTop) {
    return fromTopLeft(geometry().visible.width - distance, fromTop);
}
Point fromBottomLeft(double distance, double fromBottom) {
    return fromTopLeft(distance, geometry().visible.height - fromBottom);
}
Point fromBottomRight(double distance, double fromBottom) {
    return fromTopRight(distance, geometry().visible.height - fromBottom);
}
Point fromCenter(double right, double down) { return geometry().visible.center() + Point{right, down}; }

}  // namespace Screen
