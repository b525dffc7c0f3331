#pragma once

#include <concepts>
#include <stdexcept>
#include <string>
#include <string_view>

#include "platform/Picture.h"

using ImageParams = Picture::Params;

// Like Picture, but throws if the sheet has no frame with the given name. A missing file doesn't throw: a
// checkerboard is shown instead, so that the game can continue.
class Image : public Picture {
public:
    explicit Image(const Params& params);
};

// Returns the size in content units, including transparent edges that were trimmed from a frame.
Size getImageSize(const ImageParams& params);

// Returns the size after rotation: 90° swaps width and height. Rounds the angle to a multiple of 90°.
Size rotatedSize(Size size, double degrees);

template <std::invocable Make>
decltype(auto) withErrorContext(std::string_view failure, Make&& make) {
    try {
        return make();
    } catch (const std::exception& error) {
        throw std::runtime_error(std::string("ERROR : ZBStyle : ").append(failure) + "\n" + error.what());
    }
}
