// Picture files. These functions don't use OpenGL, so they can be called in any thread.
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
    std::vector<std::uint8_t> rgba;  // 4 bytes per pixel, rows from top to bottom
};

namespace PictureFile {

// Size limits, because a tiny file can claim to contain a huge picture.
inline constexpr unsigned kLongestSide = 8192;             // pixels
inline constexpr unsigned kLongestSideOfDownloads = 2048;  // for downloaded files, such as profile pictures

// Decodes a PNG or JPEG file; the colours are premultiplied with alpha. Returns nullopt, with the reason in
// `whyNot`, if the file is damaged, too large or in another format.
std::optional<Pixels> decode(std::string_view file, std::string& whyNot, unsigned longestSide = kLongestSide);

// Writes a PNG file without alpha.
bool write(const std::filesystem::path& path, const Pixels& pixels, std::string& whyNot);

}  // namespace PictureFile
