#include "platform/Mask.h"

#include <algorithm>

std::unique_ptr<Mask> Mask::load(const std::string& image) {
    auto pixels = loadPixels(image);
    return pixels ? std::unique_ptr<Mask>(new Mask(std::move(*pixels))) : nullptr;
}

bool Mask::isVisibleAt(Point local) const {
    const Size size = texture_.size();
    const Point inImage = transform().inverse()(local);
    return texture_.brightnessAt({inImage.x / size.width + 0.5, inImage.y / size.height + 0.5}) > 0;
}

Rect Mask::clip(const Rect& box) const {
    const Size size = texture_.size();
    const Rect maskBounds =
        transform().boundsOf({-size.width / 2, -size.height / 2, size.width, size.height});
    const double left = std::max(maskBounds.x, box.x), top = std::max(maskBounds.y, box.y);
    const double width = std::min(maskBounds.right(), box.right()) - left;
    const double height = std::min(maskBounds.bottom(), box.bottom()) - top;
    return width < 0 || height < 0 ? Rect{} : Rect{left, top, width, height};
}

std::unique_ptr<Mask> Mask::rectangle(const Rect& area) {
    std::unique_ptr<Mask> mask(new Mask({{.width = 1, .height = 1, .rgba = {255, 255, 255, 255}}, 1}));
    mask->x = area.center().x;
    mask->y = area.center().y;
    mask->xScale = area.width;
    mask->yScale = area.height;
    return mask;
}
