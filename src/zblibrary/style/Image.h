// A picture as the styles describe it.
#pragma once

#include <concepts>
#include <stdexcept>
#include <string>
#include <string_view>

#include "platform/Picture.h"

using ImageParams = Picture::Params;

// A named frame that its sheet lacks is an error. A lost file shows as a checkerboard, and the game goes on.
class Image : public Picture {
public:
    explicit Image(const Params& params);
};

// Untrimmed, in content units.
Size getImageSize(const ImageParams& params);

// What was turned by a quarter is as wide as it was high.
Size rotatedSize(Size size, double degrees);

// Makes a piece of something larger. Its error says first which piece that was.
template <std::invocable Make>
decltype(auto) withErrorContext(std::string_view failure, Make&& make) {
    try {
        return make();
    } catch (const std::exception& error) {
        throw std::runtime_error(std::string("ERROR : ZBStyle : ").append(failure) + "\n" + error.what());
    }
}
