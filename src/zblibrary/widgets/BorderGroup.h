// A frame of up to four edges and four corners around its origin.
#pragma once

#include <optional>

#include "platform/Node.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/style/Insets.h"
#include "zblibrary/style/TiledImage.h"

struct BorderPieceStyle {
    enum class Fit { kNatural, kTiled, kScaled };

    ImageParams image;
    Fit fit = Fit::kNatural;
    Tiling tiling;      // its gaps and counts, when it is tiled; `size` says how much to cover
    Size size;          // left out: its own, and an edge as long as the insets leave room
    Insets insets;      // from the edges of the border
    double xScale = 1;  // after it has been fitted
    double yScale = 1;
};

struct BorderStyle {
    std::optional<BorderPieceStyle> topBorder, bottomBorder, leftBorder, rightBorder;
    std::optional<BorderPieceStyle> topLeftCorner, topRightCorner, bottomRightCorner, bottomLeftCorner;
};

// What a panel covers: the visible screen when it has no size, and that where it lies unless it has a
// position.
Rect panelArea(Point position, Size size);

class BorderGroup : public Group {
public:
    struct Params {
        BorderStyle style;
        Point position;
        Size size;  // left out: the visible screen; see panelArea
    };
    explicit BorderGroup(const Params& params);

    Rect box() const override { return {-size_.width / 2, -size_.height / 2, size_.width, size_.height}; }

private:
    Node& addPiece(const BorderPieceStyle& piece);
    void addEdge(const std::optional<BorderPieceStyle>& piece, bool isHorizontal, int side);
    void addCorner(const std::optional<BorderPieceStyle>& piece, int xSide, int ySide);

    Size size_;
};
