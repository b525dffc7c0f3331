// An endless strip of pictures that follow each other along one axis and begin anew after the last one.
//
//     auto& road = add<MovingBackground>({.images = {{{.image = "road.png"}}, {{.image = "bridge.png"}}},
//                                         .sense = {0, 1},
//                                         .velocity = 3});
//     frames_ = Frame::onEach([&] { road.moveBackground(); });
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
    // One number, or one that is drawn anew for each picture.
    struct Range {
        double min = 0;
        double max = 0;
        Range(double both = 0) : min(both), max(both) {}
        Range(double from, double to) : min(from), max(to) {}
    };
    struct ImageInfo {
        ImageParams image;
        Callback<std::unique_ptr<Node>()> newImage;  // in place of it
        // Along the strip: the gap to the picture that comes next. Across it: how far that one is shifted
        // when it comes in later.
        Range offsetX;
        Range offsetY;
    };
    struct Params {
        std::vector<ImageInfo> images;  // from the bottom up, or from right to left
        Point sense;                    // up, down, left or right, whatever its length
        double velocity = 1;            // units a step
    };
    explicit MovingBackground(Params params);

    // By a step; from now on at another speed, if there is one. Below 0 it goes back.
    void moveBackground(std::optional<double> velocity = {});
    void setVelocity(double velocity) { velocity_ = velocity; }

private:
    // The strip's two ends: the first picture lies at the bottom or on the right.
    enum class End { kFirst, kLast };

    struct Piece {
        Node* node;
        size_t image;
        double length;  // along the strip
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
    double sign_;  // of the direction in which a positive velocity leads
    double velocity_;
    std::deque<Piece> pieces_;
};
