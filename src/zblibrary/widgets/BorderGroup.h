// A border of up to four edges and four corners. Its origin is its centre.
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
    Tiling tiling;  // for kTiled; `tiling.width` and `tiling.height` are ignored: set `size`
    // For kTiled and kScaled. Default for an edge: as long as its side minus `insets`, and as thick as the
    // image. Default for a scaled corner: the size of the image. A tiled corner needs a size or a tile count.
    Size size;
    // For a corner: its distances from the sides of the border. For an edge: the gaps at its two ends, so
    // `topBorder` only uses `left` and `right`.
    Insets insets;
    double xScale = 1;  // applied to the finished piece, after `fit`
    double yScale = 1;
};

struct BorderStyle {
    std::optional<BorderPieceStyle> topBorder, bottomBorder, leftBorder, rightBorder;
    std::optional<BorderPieceStyle> topLeftCorner, topRightCorner, bottomRightCorner, bottomLeftCorner;
};

// Returns the area of a panel whose centre is at `position`. A width or height of 0 means as wide or as high
// as the visible screen. In this case, a `position` of (0, 0) means the centre of the screen.
Rect panelArea(Point position, Size size);

class BorderGroup : public Group {
public:
    struct Params {
        BorderStyle style;
        Point position;
        Size size;  // default: the size of the visible screen; see `panelArea`
    };
    explicit BorderGroup(const Params& params);

    Rect box() const override { return {-size_.width / 2, -size_.height / 2, size_.width, size_.height}; }

private:
    Node& addPiece(const BorderPieceStyle& piece);
    void addEdge(const std::optional<BorderPieceStyle>& piece, bool isHorizontal, int side);
    void addCorner(const std::optional<BorderPieceStyle>& piece, int xSide, int ySide);

    Size size_;
};
