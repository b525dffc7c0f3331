#include "platform/Screen.h"

#include <algorithm>

namespace Screen {

namespace {

struct Resolution {
    double pictureScale;
    std::string_view suffix;
};
constexpr Resolution kResolutions[] = {{1, ""}, {2, "-ipad"}, {4, "-ipadhd"}};

// Pictures that are drawn larger than this many times their size look blurred.
constexpr double kMaxStretch = 1.5;

Geometry current = geometryFor(kContent);

}  // namespace

Geometry geometryFor(Size pixels, Size content) {
    const double scale = std::min(pixels.width / content.width, pixels.height / content.height);
    const double width = pixels.width / scale;
    const double height = pixels.height / scale;
    const auto* resolution =
        std::find_if(std::begin(kResolutions), std::end(kResolutions) - 1,
                     [&](const Resolution& one) { return scale <= one.pictureScale * kMaxStretch; });
    return {.scale = scale,
            .visible = {(content.width - width) / 2, (content.height - height) / 2, width, height},
            .suffix = resolution->suffix,
            .pictureScale = resolution->pictureScale};
}

void start(Size pixels) { current = geometryFor(pixels); }
const Geometry& geometry() { return current; }

}  // namespace Screen
