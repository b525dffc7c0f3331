// Pixels from and to picture files.
#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct Pixels {
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> rgba;  // 4 bytes a pixel, row by row from the top
};

namespace PictureFile {

// A file of a few bytes may claim to be of any size.
inline constexpr unsigned kLongestSide = 8192;          // pixels
inline constexpr unsigned kLongestSideOfOthers = 2048;  // of what comes from outside, such as a player's face

// The content of a PNG or JPEG file. Colours come premultiplied with alpha. Nothing, with the reason in
// `whyNot`, when it is damaged or larger.
std::optional<Pixels> decode(std::string_view file, std::string& whyNot, unsigned longestSide = kLongestSide);

// PNG without alpha.
bool write(const std::filesystem::path& path, const Pixels& pixels, std::string& whyNot);

}  // namespace PictureFile
