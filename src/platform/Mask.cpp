#include "platform/Mask.h"

std::unique_ptr<Mask> Mask::load(const std::string& image) {
    auto picture = loadPixels(image);
    return picture ? std::unique_ptr<Mask>(new Mask(std::move(*picture))) : nullptr;
}

bool Mask::lets(Point local) const {
    const Size size = texture_.size();
    const Point inPicture = place().inverse()(local);
    return texture_.brightnessAt({inPicture.x / size.width + 0.5, inPicture.y / size.height + 0.5}) > 0;
}
