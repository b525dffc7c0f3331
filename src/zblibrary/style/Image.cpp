#include "zblibrary/style/Image.h"

#include <fmt/format.h>

#include <cmath>
#include <stdexcept>

Image::Image(const Params& params) : Picture(params) {
    if (!params.frame.empty() && caption().empty() && sheet().count() > 0)
        throw std::runtime_error(
            fmt::format("ERROR : ZBStyle : newImage - cant find image {}", params.frame));
}

Size getImageSize(const ImageParams& params) {
    if (params.size.hasArea()) return params.size;
    const Rect box = Image(params).box();
    return {box.width, box.height};
}

Size rotatedSize(Size size, double degrees) {
    return std::lround(degrees / 90) % 2 == 0 ? size : Size{size.height, size.width};
}
