#include "platform/PictureFile.h"

#include <jpeglib.h>
#include <png.h>

#include <algorithm>
#include <csetjmp>
#include <cstddef>
#include <cstdio>
#include <cstring>
#include <utility>

namespace PictureFile {

namespace {

constexpr std::string_view kPngSignature = "\x89PNG";
constexpr std::string_view kJpegSignature = "\xFF\xD8";

constexpr auto kTooLarge = "a side is longer than %u pixels";

// A progressive JPEG file has several passes, usually ten. A small file can contain thousands of empty
// passes, which would take very long to decode.
constexpr int kMaxPasses = 100;

// Multiplies the colours by alpha. Otherwise, blending and filtering would give wrong colours at transparent
// edges.
void premultiply(std::vector<std::uint8_t>& rgba) {
    for (size_t i = 0; i < rgba.size(); i += 4) {
        const unsigned alpha = rgba[i + 3];
        if (alpha == 255) continue;
        for (size_t channel = i; channel < i + 3; ++channel)
            rgba[channel] = static_cast<std::uint8_t>((rgba[channel] * alpha + 127) / 255);
    }
}

bool readPng(std::string_view file, Pixels& pixels, std::string& whyNot, unsigned longestSide) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    const bool hasHeader = png_image_begin_read_from_memory(&image, file.data(), file.size()) != 0;
    if (hasHeader && std::max(image.width, image.height) > longestSide) {
        std::snprintf(image.message, sizeof image.message, kTooLarge, longestSide);
    } else if (hasHeader) {
        image.format = PNG_FORMAT_RGBA;
        pixels.width = static_cast<int>(image.width);
        pixels.height = static_cast<int>(image.height);
        pixels.rgba.resize(PNG_IMAGE_SIZE(image));
        if (png_image_finish_read(&image, nullptr, pixels.rgba.data(), 0, nullptr)) {
            premultiply(pixels.rgba);
            return true;
        }
    }
    whyNot = image.message;
    png_image_free(&image);
    return false;
}

struct JpegErrors {
    jpeg_error_mgr manager;  // must be first: its address is cast to JpegErrors
    jpeg_progress_mgr progress;
    std::jmp_buf errorJump;
    char message[JMSG_LENGTH_MAX];
};

// Errors leave this function with longjmp, so it must not have objects with destructors.
bool readJpegRows(jpeg_decompress_struct& jpeg, JpegErrors& errors, std::string_view file, Pixels& pixels,
                  unsigned longestSide) {
    if (setjmp(errors.errorJump)) return false;
    jpeg_create_decompress(&jpeg);
    jpeg.progress = &errors.progress;
    jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(file.data()), file.size());
    jpeg_read_header(&jpeg, TRUE);
    if (std::max(jpeg.image_width, jpeg.image_height) > longestSide) {
        std::snprintf(errors.message, sizeof errors.message, kTooLarge, longestSide);
        return false;
    }
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    pixels.width = static_cast<int>(jpeg.output_width);
    pixels.height = static_cast<int>(jpeg.output_height);
    const size_t row = static_cast<size_t>(jpeg.output_width) * 4;
    pixels.rgba.resize(row * jpeg.output_height);
    while (jpeg.output_scanline < jpeg.output_height) {
        JSAMPROW target = pixels.rgba.data() + row * jpeg.output_scanline;
        jpeg_read_scanlines(&jpeg, &target, 1);
    }
    jpeg_finish_decompress(&jpeg);
    return true;
}

bool readJpeg(std::string_view file, Pixels& pixels, std::string& whyNot, unsigned longestSide) {
    jpeg_decompress_struct jpeg{};
    JpegErrors errors{};
    jpeg.err = jpeg_std_error(&errors.manager);
    errors.manager.error_exit = [](j_common_ptr common) {
        auto* self = reinterpret_cast<JpegErrors*>(common->err);
        common->err->format_message(common, self->message);
        std::longjmp(self->errorJump, 1);
    };
    errors.manager.emit_message = [](j_common_ptr, int) {};
    errors.progress.progress_monitor = [](j_common_ptr common) {
        if (reinterpret_cast<j_decompress_ptr>(common)->input_scan_number <= kMaxPasses) return;
        auto* self = reinterpret_cast<JpegErrors*>(common->err);
        std::strcpy(self->message, "it has too many passes");
        std::longjmp(self->errorJump, 1);
    };
    const bool done = readJpegRows(jpeg, errors, file, pixels, longestSide);
    if (!done) whyNot = errors.message;
    jpeg_destroy_decompress(&jpeg);
    return done;
}

}  // namespace

std::optional<Pixels> decode(std::string_view file, std::string& whyNot, unsigned longestSide) {
    Pixels pixels;
    bool done = false;
    if (file.starts_with(kPngSignature))
        done = readPng(file, pixels, whyNot, longestSide);
    else if (file.starts_with(kJpegSignature))
        done = readJpeg(file, pixels, whyNot, longestSide);
    else
        whyNot = "neither PNG nor JPEG";
    return done ? std::optional(std::move(pixels)) : std::nullopt;
}

bool write(const std::filesystem::path& path, const Pixels& pixels, std::string& whyNot) {
    // Alpha isn't saved, because screenshots are opaque.
    std::vector<std::uint8_t> rgb;
    rgb.reserve(pixels.rgba.size() / 4 * 3);
    for (size_t i = 0; i < pixels.rgba.size(); i += 4)
        rgb.insert(rgb.end(), pixels.rgba.begin() + static_cast<std::ptrdiff_t>(i),
                   pixels.rgba.begin() + static_cast<std::ptrdiff_t>(i + 3));
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.format = PNG_FORMAT_RGB;
    image.flags = PNG_IMAGE_FLAG_FAST;
    image.width = static_cast<png_uint_32>(pixels.width);
    image.height = static_cast<png_uint_32>(pixels.height);
    if (png_image_write_to_file(&image, path.c_str(), 0, rgb.data(), 0, nullptr)) return true;
    whyNot = image.message;
    return false;
}

}  // namespace PictureFile
