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

using Key = std::tuple<std::string, Texture::Edge, Files::Folder>;
// Never destroyed, because textures that are destroyed at the end of the program still use it.
auto& shared = *new std::map<Key, std::weak_ptr<const Texture>>;

std::size_t bytesInUse = 0;
std::uint64_t changeCount = 0;

// A pattern that is easy to notice and doesn't look like part of the game.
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

Pixels halved(const Pixels& whole) {
    Pixels half{std::max(whole.width / 2, 1), std::max(whole.height / 2, 1), {}};
    half.rgba.resize(static_cast<size_t>(half.width) * static_cast<size_t>(half.height) * 4);
    const size_t right = whole.width > 1 ? 4 : 0;
    const size_t down = whole.height > 1 ? static_cast<size_t>(whole.width) * 4 : 0;
    auto into = half.rgba.begin();
    for (size_t y = 0; y < static_cast<size_t>(half.height); ++y) {
        const std::uint8_t* from = whole.rgba.data() + y * 2 * down;
        for (int x = 0; x < half.width; ++x, from += 2 * right)
            for (size_t channel = 0; channel < 4; ++channel) {
                const std::uint8_t* one = from + channel;
                *into++ =
                    static_cast<std::uint8_t>((one[0] + one[right] + one[down] + one[right + down] + 2) / 4);
            }
    }
    return half;
}

// Adds mipmaps down to a single pixel. OpenGL can do it too, but some drivers need a hundred times longer.
void addSmallerCopies(const Pixels& whole) {
    Pixels copy = halved(whole);
    for (GLint level = 1;; ++level, copy = halved(copy)) {
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA, copy.width, copy.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     copy.rgba.data());
        if (copy.width == 1 && copy.height == 1) return;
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

std::optional<ScaledPixels> pictureOf(PictureOrReason read) {
    if (auto* picture = std::get_if<ScaledPixels>(&read)) return std::move(*picture);
    Errors::warn(std::get<std::string>(read));
    return std::nullopt;
}

}  // namespace

std::optional<ScaledPixels> loadPixels(const std::string& path, Files::Folder folder) {
    return pictureOf(readPicture(path, folder, Screen::geometry()));
}

std::shared_ptr<const Texture> Texture::load(std::string_view path, Edge edge, Mipmaps mipmaps,
                                             Files::Folder folder) {
    auto& kept = shared[{std::string(path), edge, folder}];
    if (auto texture = kept.lock()) return texture;
    const std::shared_ptr<const Texture> texture(new Texture(std::string(path), edge, mipmaps, folder));
    kept = texture;
    return texture;
}

void Texture::reloadMissing() {
    for (const auto& [key, kept] : shared) {
        const auto texture = kept.lock();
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
        const auto kept = shared.find({path_, edge_, folder_});
        if (kept != shared.end() && kept->second.expired()) shared.erase(kept);
    }
    bytesInUse -= bytes_;
    if (isUploaded()) glDeleteTextures(1, &id_);
}

bool Texture::isUploaded() const { return id_ != 0 && contextGeneration_ == Window::contextGeneration(); }

Size Texture::size() const {
    if (size_ == Size{}) read();
    return size_;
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
    auto file = preloading_.valid() ? pictureOf(preloading_.get()) : loadPixels(path_, folder_);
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
    const bool hasCopies = mipmaps_ == Mipmaps::kOn;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, hasCopies ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, pixels_.width, pixels_.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 pixels_.rgba.data());
    if (hasCopies) addSmallerCopies(pixels_);
    bytesInUse += pixels_.rgba.size() - std::exchange(bytes_, pixels_.rgba.size());
    if (!path_.empty()) pixels_ = {};  // the file still has them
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
