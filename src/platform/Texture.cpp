#include "platform/Texture.h"

#include <GLES2/gl2.h>
#include <fmt/core.h>

#include <map>
#include <tuple>
#include <utility>

#include "platform/Errors.h"
#include "platform/Screen.h"
#include "platform/Window.h"

namespace {

using Key = std::tuple<std::string, Texture::Edge, Texture::Mipmaps, Files::Folder>;
// Never destroyed, because textures that are destroyed at the end of the program still use it.
auto& loadedTextures = *new std::map<Key, std::weak_ptr<const Texture>>;

std::size_t bytesInUse = 0;
std::uint64_t changeCount = 0;

// Replaces missing pictures. The pattern is easy to notice and doesn't look like a part of the game.
Pixels checkerboard() {
    constexpr int kSide = 8;
    Pixels pixels{kSide, kSide, {}};
    for (int i = 0; i < kSide * kSide; ++i) {
        const bool dark = ((i % kSide) / 4 + i / kSide / 4) % 2 == 1;
        const std::uint8_t colour[] = {static_cast<std::uint8_t>(dark ? 60 : 255), 0,
                                       static_cast<std::uint8_t>(dark ? 60 : 220), 255};
        pixels.rgba.insert(pixels.rgba.end(), std::begin(colour), std::end(colour));
    }
    return pixels;
}

constexpr double kCheckerboardScale = 0.25;

Pixels halved(const Pixels& image) {
    Pixels half{std::max(image.width / 2, 1), std::max(image.height / 2, 1), {}};
    half.rgba.resize(static_cast<size_t>(half.width) * static_cast<size_t>(half.height) * 4);
    const size_t right = image.width > 1 ? 4 : 0;
    const size_t down = image.height > 1 ? static_cast<size_t>(image.width) * 4 : 0;
    auto target = half.rgba.begin();
    for (size_t y = 0; y < static_cast<size_t>(half.height); ++y) {
        const std::uint8_t* from = image.rgba.data() + y * 2 * down;
        for (int x = 0; x < half.width; ++x, from += 2 * right)
            for (size_t channel = 0; channel < 4; ++channel) {
                const std::uint8_t* pixel = from + channel;
                *target++ = static_cast<std::uint8_t>(
                    (pixel[0] + pixel[right] + pixel[down] + pixel[right + down] + 2) / 4);
            }
    }
    return half;
}

// Adds mipmaps down to a single pixel. OpenGL can do it too, but some drivers need a hundred times longer.
void uploadMipmaps(const Pixels& image) {
    Pixels mipmap = halved(image);
    for (GLint level = 1;; ++level, mipmap = halved(mipmap)) {
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA, mipmap.width, mipmap.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     mipmap.rgba.data());
        if (mipmap.width == 1 && mipmap.height == 1) return;
    }
}

std::string withSuffix(const std::string& path, std::string_view suffix) {
    std::string name = path;
    return name.insert(std::min(name.rfind('.'), name.size()), suffix);
}

PictureOrReason readPicture(const std::string& path, Files::Folder folder, const Screen::Geometry& screen) {
    std::string name = withSuffix(path, screen.suffix);
    double scale = screen.pictureScale;
    if (!Files::exists(name, folder)) {
        name = path;
        scale = 1;
    }
    std::string whyNot;
    const auto file = Files::read(name, folder, &whyNot);
    if (!file) return whyNot;
    const auto longest = folder == Files::Folder::kResources ? PictureFile::kLongestSide
                                                             : PictureFile::kLongestSideOfDownloads;
    if (auto pixels = PictureFile::decode(*file, whyNot, longest))
        return ScaledPixels{std::move(*pixels), scale};
    return fmt::format("{}: {}", name, whyNot);
}

std::optional<ScaledPixels> pixelsOrWarn(PictureOrReason result) {
    if (auto* picture = std::get_if<ScaledPixels>(&result)) return std::move(*picture);
    Errors::warn(std::get<std::string>(result));
    return std::nullopt;
}

}  // namespace

std::optional<ScaledPixels> loadPixels(const std::string& path, Files::Folder folder) {
    return pixelsOrWarn(readPicture(path, folder, Screen::geometry()));
}

std::shared_ptr<const Texture> Texture::load(std::string_view path, Edge edge, Mipmaps mipmaps,
                                             Files::Folder folder) {
    auto& entry = loadedTextures[{std::string(path), edge, mipmaps, folder}];
    if (auto texture = entry.lock()) return texture;
    const std::shared_ptr<const Texture> texture(new Texture(std::string(path), edge, mipmaps, folder));
    entry = texture;
    return texture;
}

void Texture::reloadMissing() {
    for (const auto& [key, entry] : loadedTextures) {
        const auto texture = entry.lock();
        if (!texture || !std::exchange(texture->isMissing_, false)) continue;
        ++changeCount;
        if (texture->isUploaded()) glDeleteTextures(1, &texture->id_);
        texture->id_ = 0;
        texture->pixels_ = {};
        texture->size_ = {};
    }
}

std::shared_ptr<const Texture> Texture::placeholder() {
    static const auto texture = std::make_shared<const Texture>(checkerboard(), kCheckerboardScale);
    return texture;
}

Texture::Texture(Pixels pixels, double scale, Edge edge)
    : edge_(edge),
      pixels_(std::move(pixels)),
      scale_(scale),
      size_{pixels_.width / scale, pixels_.height / scale} {}

Texture::~Texture() {
    ++changeCount;
    if (!path_.empty()) {
        const auto entry = loadedTextures.find({path_, edge_, mipmaps_, folder_});
        if (entry != loadedTextures.end() && entry->second.expired()) loadedTextures.erase(entry);
    }
    bytesInUse -= bytes_;
    if (isUploaded()) glDeleteTextures(1, &id_);
}

bool Texture::isUploaded() const { return id_ != 0 && contextGeneration_ == Window::contextGeneration(); }

Size Texture::size() const {
    if (size_ == Size{}) read();
    return size_;
}

bool Texture::isMissing() const {
    size();  // reads the file if necessary
    return isMissing_;
}

double Texture::brightnessAt(Point uv) const {
    const int x = static_cast<int>(std::floor(uv.x * pixels_.width));
    const int y = static_cast<int>(std::floor(uv.y * pixels_.height));
    if (x < 0 || y < 0 || x >= pixels_.width || y >= pixels_.height) return 0;
    return pixels_.rgba[static_cast<size_t>(y * pixels_.width + x) * 4] / 255.0;
}

void Texture::preload() const {
    if (folder_ == Files::Folder::kDocuments) return;  // Files isn't thread-safe for that folder
    if (pixels_.rgba.empty() && !isUploaded() && !preloading_.valid())
        preloading_ = std::async(std::launch::async, readPicture, path_, folder_, Screen::geometry());
}

void Texture::read() const {
    auto file = preloading_.valid() ? pixelsOrWarn(preloading_.get()) : loadPixels(path_, folder_);
    isMissing_ = !file;
    if (isMissing_) file = {checkerboard(), kCheckerboardScale};
    pixels_ = std::move(file->pixels);
    scale_ = file->scale;
    size_ = {pixels_.width / scale_, pixels_.height / scale_};
}

unsigned Texture::id() const {
    if (isUploaded()) return id_;
    if (pixels_.rgba.empty()) read();
    contextGeneration_ = Window::contextGeneration();
    glGenTextures(1, &id_);
    glBindTexture(GL_TEXTURE_2D, id_);
    const GLint wrap = edge_ == Edge::kRepeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    const bool hasMipmaps = mipmaps_ == Mipmaps::kOn;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, hasMipmaps ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, pixels_.width, pixels_.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 pixels_.rgba.data());
    if (hasMipmaps) uploadMipmaps(pixels_);
    bytesInUse += pixels_.rgba.size() - std::exchange(bytes_, pixels_.rgba.size());
    if (!path_.empty()) pixels_ = {};  // if they are needed again, the file is read again
    return id_;
}

void Texture::write(int x, int y, const Pixels& pixels) {
    ++changeCount;
    const std::size_t row = static_cast<std::size_t>(pixels.width) * 4;
    for (int line = 0; line < pixels.height; ++line)
        std::copy_n(pixels.rgba.begin() + static_cast<std::ptrdiff_t>(row * static_cast<std::size_t>(line)),
                    row,
                    pixels_.rgba.begin() + (static_cast<std::ptrdiff_t>(y + line) * pixels_.width + x) * 4);
    if (!isUploaded()) return;
    glBindTexture(GL_TEXTURE_2D, id_);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    pixels.rgba.data());
}

std::size_t Texture::memoryInUse() { return bytesInUse; }
std::uint64_t Texture::generation() { return changeCount; }
