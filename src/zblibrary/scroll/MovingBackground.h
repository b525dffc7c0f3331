// An endless strip of images along one axis, for example a road. After the last image, the first one follows
// again.
//
//     auto& road = add<MovingBackground>({.images = {{{.image = "road.png"}}, {{.image = "bridge.png"}}},
//                                         .sense = {0, 1},
//                                         .velocity = 3});
//     frameSubscription_ = Frame::onEach([&] { road.moveBackground(); });
#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <vector>

#include "platform/Callback.h"
#include "platform/Node.h"
#include "zblibrary/style/Image.h"

class MovingBackground : public Group {
public:
    // A fixed number, or a new random number for each image.
    struct Range {
        double min = 0;
        double max = 0;
        Range(double both = 0) : min(both), max(both) {}
        Range(double from, double to) : min(from), max(to) {}
    };
    struct ImageInfo {
        ImageParams image;
        Callback<std::unique_ptr<Node>()> newImage;  // creates a node instead of `image`
        // In a vertical strip, `offsetY` is the gap between this image and the next one, and `offsetX` moves
        // the next image sideways. In a horizontal strip, the two are swapped. The images that the
        // constructor creates aren't moved sideways.
        Range offsetX;
        Range offsetY;
    };
    struct Params {
        std::vector<ImageInfo> images;  // from bottom to top if vertical, from right to left if horizontal
        Point sense;                    // direction of the movement: up, down, left or right; any length
        double velocity = 1;            // units per call of `moveBackground`
    };
    explicit MovingBackground(Params params);

    // Moves the strip by one step. If `velocity` is given, later steps use it, too. Negative values move the
    // strip backwards.
    void moveBackground(std::optional<double> velocity = {});
    void setVelocity(double velocity) { velocity_ = velocity; }

private:
    // The ends of the strip. `kFirst` is at the bottom or on the right.
    enum class End { kFirst, kLast };

    struct Piece {
        WeakRef<Node> node;
        size_t image;
        double length;  // height of the image in a vertical strip, width in a horizontal one
        Point offset;
    };

    double along(Point p) const { return isVertical_ ? p.y : p.x; }
    Piece& at(End end) { return end == End::kFirst ? pieces_.front() : pieces_.back(); }
    bool isBeyondScreen(End end);
    Piece createPiece(size_t image);
    void placePiece(const Piece& piece, double middle, double shift) const;
    void extend(End end, bool isShifted);

    const std::vector<ImageInfo> images_;
    bool isVertical_;
    double sign_;  // 1 if positive velocities increase x or y, -1 if they decrease it
    double velocity_;
    std::deque<Piece> pieces_;
};
