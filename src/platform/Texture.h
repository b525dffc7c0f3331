// A picture in GPU memory. It is uploaded when it is first drawn, and freed with its Texture object.
#pragma once

#include <cstdint>
#include <future>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

#include "platform/Files.h"
#include "platform/Geometry.h"
#include "platform/PictureFile.h"

struct ScaledPixels {
    Pixels pixels;
    double scale = 1;  // pixels per content unit
};

// Loads a picture in the resolution for this screen. If the file is missing or damaged, logs the reason and
// returns nullopt.
std::optional<ScaledPixels> loadPixels(const std::string& path,
                                       Files::Folder folder = Files::Folder::kResources);

using PictureOrReason = std::variant<ScaledPixels, std::string>;

class Texture {
public:
    enum class Edge { kClamp, kRepeat };
    enum class Mipmaps { kOff, kOn };  // kOn: for pictures that are scaled down a lot

    // Returns the texture of a picture, in the resolution for this screen. All users with the same `edge` and
    // `mipmaps` share the texture. The file is read when it is first needed. If it is missing or damaged, a
    // warning is logged, and a checkerboard is shown until `reloadMissing`.
    static std::shared_ptr<const Texture> load(std::string_view path, Edge edge = Edge::kClamp,
                                               Mipmaps mipmaps = Mipmaps::kOff,
                                               Files::Folder folder = Files::Folder::kResources);

    // Tries to load missing pictures again, because their disk may have been unavailable. Called before each
    // new scene is created.
    static void reloadMissing();

    // Returns the checkerboard that replaces missing pictures.
    static std::shared_ptr<const Texture> placeholder();

    // `scale` is the number of pixels per content unit.
    explicit Texture(Pixels pixels, double scale = 1, Edge edge = Edge::kClamp);
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;
    ~Texture();

    Size size() const;       // content units
    bool isMissing() const;  // also true if the file is damaged
    void preload() const;    // starts reading the file in the background

    // Returns the brightness (0 to 1) at a position in the texture; {0.5, 0.5} is its centre. Works only for
    // textures that were created from pixels.
    double brightnessAt(Point uv) const;

    // Replaces a part of the texture with `pixels`. The top left corner of this part is at x, y.
    void write(int x, int y, const Pixels& pixels);

    // In bytes, for all textures that were uploaded to the GPU, without their mipmaps.
    static std::size_t memoryInUse();

    // Returns a number that increases when a texture is changed or destroyed. As long as it stays the same,
    // all textures look the same.
    static std::uint64_t generation();

private:
    friend class Painter;
    Texture(std::string path, Edge edge, Mipmaps mipmaps, Files::Folder folder)
        : path_(std::move(path)), folder_(folder), edge_(edge), mipmaps_(mipmaps) {}
    bool isUploaded() const;  // whether the texture exists in the current OpenGL context
    void read() const;
    unsigned id() const;

    std::string path_;  // empty if the texture was created from pixels
    Files::Folder folder_ = Files::Folder::kResources;
    Edge edge_;
    Mipmaps mipmaps_ = Mipmaps::kOff;
    mutable Pixels pixels_;  // pixels from a file are deleted after their upload to the GPU
    mutable std::future<PictureOrReason> preloading_;
    mutable double scale_ = 1;
    mutable Size size_;
    mutable bool isMissing_ = false;
    mutable unsigned id_ = 0;
    mutable std::size_t bytes_ = 0;
    mutable int contextGeneration_ = 0;  // Window::contextGeneration() at the upload

    // Set by the painter: number of the last draw call with this texture, and its texture unit in that call.
    mutable std::uint64_t drawCall_ = 0;
    mutable float unit_ = 0;
};
