#include "zblibrary/style/Image.h"

#include <fmt/format.h>

#include <stdexcept>

#include "platform/Files.h"

Image::Image(const Params& params)
    : Picture({.image = params.image, .frame = params.frame, .size = params.size}) {
    const bool exists =
        params.frame.empty() ? Files::exists(params.image, Files::Folder::kResources) : !caption().empty();
    if (!exists)
        throw std::runtime_error(fmt::format("ERROR : ZBStyle : newImage - cant find image {}",
                                             params.frame.empty() ? params.image : params.frame));
    tint = params.color;
    rotation = params.rotation;
}

Size getImageSize(const ImageParams& params) {
    if (params.size != Size{}) return params.size;
    const Rect box = Image(params).box();
    return {box.width, box.height};
}
