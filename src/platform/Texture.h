// A picture in GPU memory.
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

// The pixels of a picture file in the resolution for the screen.
struct ScaledPixels {
    Pixels pixels;
    double scale = 1;  // pixels per content unit
};

// Returns nullopt, and logs the reason, if the file is missing or damaged.
std::optional<ScaledPixels> loadPixels(const std::string& path,
                                       Files::Folder folder = Files::Folder::kResources);

using PictureOrReason = std::variant<ScaledPixels, std::string>;

class Texture {
public:
    enum class Edge { kClamp, kRepeat };
    enum class Mipmaps { kOff, kOn };  // kOn: with mipmaps, for pictures that are scaled down a lot

    // Returns the picture in the resolution for the screen, shared by all its users. The file is read when it
    // is first needed. If it is missing or damaged, a warning is logged, and a checkerboard is shown until
    // `reloadMissing`.
    static std::shared_ptr<const Texture> load(std::string_view path, Edge edge = Edge::kClamp,
                                               Mipmaps mipmaps = Mipmaps::kOff,
                                               Files::Folder folder = Files::Folder::kResources);

    // Lets missing pictures load again, in case the disk was unavailable. Called for each new scene.
    static void reloadMissing();

    // Returns the checkerboard that replaces missing pictures.
    static std::shared_ptr<const Texture> placeholder();

    // `scale`: pixels per content unit.
    explicit Texture(Pixels pixels, double scale = 1, Edge edge = Edge::kClamp);
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;
    ~Texture();

    Size size() const;     // content units
    void preload() const;  // starts reading the file in the background

    // Returns the brightness (0 to 1) at a position (0 to 1). Works only for textures made from pixels.
    double brightnessAt(Point uv) const;

    // Replaces the area whose top left corner is at x, y.
    void write(int x, int y, const Pixels& pixels);

    // Returns the memory of all textures in bytes.
    static std::size_t memoryInUse();

    // Counts changed and destroyed textures. If the number is the same, all textures still look the same.
    static std::uint64_t generation();

private:
    friend class Painter;
    Texture(std::string path, Edge edge, Mipmaps mipmaps, Files::Folder folder)
        : path_(std::move(path)), folder_(folder), edge_(edge), mipmaps_(mipmaps) {}
    bool isUploaded() const;  // in GPU memory
    void read() const;
    unsigned id() const;

    std::string path_;  // empty when made from pixels
    Files::Folder folder_ = Files::Folder::kResources;
    Edge edge_;
    Mipmaps mipmaps_ = Mipmaps::kOff;
    mutable Pixels pixels_;  // for a file: only until they are in GPU memory
    mutable std::future<PictureOrReason> preloading_;
    mutable double scale_ = 1;
    mutable Size size_;
    mutable bool isMissing_ = false;
    mutable unsigned id_ = 0;
    mutable std::size_t bytes_ = 0;
    mutable int contextGeneration_ = 0;  // Window::opening() when the texture was uploaded

    // Set by the painter: the last draw call with this texture, and its texture unit there.
    mutable std::uint64_t drawCall_ = 0;
    mutable float unit_ = 0;
};
