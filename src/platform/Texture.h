// A picture in the memory of the graphics processor.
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

// A picture file in the resolution of the screen.
struct ScaledPixels {
    Pixels pixels;
    double scale = 1;  // pixels in a content unit
};

// Nothing, after one line on the console, when the file is missing or damaged.
std::optional<ScaledPixels> loadPixels(const std::string& path,
                                       Files::Folder folder = Files::Folder::kResources);

using PictureOrReason = std::variant<ScaledPixels, std::string>;

class Texture {
public:
    enum class Edge { kClamp, kRepeat };
    enum class Shrinking { kLittle, kMuch };  // what is drawn much smaller than its file keeps smaller copies

    // The file in the resolution of the screen, shared by everybody who uses it and freed with the last one.
    // It is read when it is first needed. A missing or damaged file is reported and shows as a checkerboard
    // until it is tried again.
    static std::shared_ptr<const Texture> load(std::string_view path, Edge edge = Edge::kClamp,
                                               Shrinking shrinking = Shrinking::kLittle,
                                               Files::Folder folder = Files::Folder::kResources);

    // What could not be read, since the disk may only have been away for a moment. Every new scene does it.
    static void tryLostAgain();

    // Stands in for a picture that can't be shown.
    static std::shared_ptr<const Texture> placeholder();

    // `scale`: pixels in a content unit.
    explicit Texture(Pixels pixels, double scale = 1, Edge edge = Edge::kClamp);
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;
    ~Texture();

    Size size() const;       // content units
    void readAhead() const;  // its file, in the background, for whoever is about to need it

    // How bright the picture is at a place in it, from 0 to 1; only known for pictures made from pixels.
    double brightnessAt(Point part) const;

    // Replaces a part of the picture, its top left corner at x, y.
    void write(int x, int y, const Pixels& part);

    // All pictures together, in bytes.
    static std::size_t memoryInUse();

    // How often one was written or freed so far. While that stays the same, so does what any of them shows.
    static std::uint64_t changes();

private:
    friend class Painter;
    Texture(std::string path, Edge edge, Shrinking shrinking, Files::Folder folder)
        : path_(std::move(path)), folder_(folder), edge_(edge), shrinking_(shrinking) {}
    bool isOnScreen() const;  // in the graphics processor's memory
    void read() const;
    unsigned id() const;

    std::string path_;  // empty when made from pixels
    Files::Folder folder_ = Files::Folder::kResources;
    Edge edge_;
    Shrinking shrinking_ = Shrinking::kLittle;
    mutable Pixels pixels_;  // of a file: until they are handed to the graphics processor
    mutable std::future<PictureOrReason> ahead_;
    mutable double scale_ = 1;
    mutable Size size_;
    mutable bool isLost_ = false;
    mutable unsigned id_ = 0;
    mutable std::size_t bytes_ = 0;
    mutable int window_ = 0;  // the opening of the window that the id belongs to

    // Where the painter has it in the draw call that it gathers.
    mutable std::uint64_t drawCall_ = 0;
    mutable float unit_ = 0;
};
