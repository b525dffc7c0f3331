#include "zblibrary/widgets/BorderGroup.h"

#include "platform/Screen.h"

namespace {

constexpr int kStart = -1, kEnd = 1;  // kStart: left or top; kEnd: right or bottom

// Gives the image the size `piece.size` on the screen. `setWidth` and `setHeight` set the size before the
// rotation. So width and height are swapped for an image that is rotated by 90°.
std::unique_ptr<Node> newScaled(const BorderPieceStyle& piece) {
    auto image = std::make_unique<Image>(piece.image);
    const Size imageSize = rotatedSize(piece.size, image->rotation);
    if (imageSize.width > 0) image->setWidth(imageSize.width);
    if (imageSize.height > 0) image->setHeight(imageSize.height);
    return image;
}

std::unique_ptr<Node> newPiece(const BorderPieceStyle& piece) {
    switch (piece.fit) {
        case BorderPieceStyle::Fit::kTiled: {
            TiledImage::Params tiled{piece.image, piece.tiling};
            tiled.tiling.width = piece.size.width;
            tiled.tiling.height = piece.size.height;
            return std::make_unique<TiledImage>(tiled);
        }
        case BorderPieceStyle::Fit::kScaled: return newScaled(piece);
        default: return std::make_unique<Image>(piece.image);
    }
}

Size drawnSize(const Node& node) {
    const Rect drawn = node.toParent().boundsOf(node.box());
    return {drawn.width, drawn.height};
}

}  // namespace

Rect panelArea(Point position, Size size) {
    const Rect& screen = Screen::geometry().visible;
    if (position == Point{} && (size.width == 0 || size.height == 0)) position = screen.center();
    if (size.width == 0) size.width = screen.width;
    if (size.height == 0) size.height = screen.height;
    return {position.x - size.width / 2, position.y - size.height / 2, size.width, size.height};
}

BorderGroup::BorderGroup(const Params& params) {
    const Rect area = panelArea(params.position, params.size);
    size_ = {area.width, area.height};
    moveTo(area.center());
    const BorderStyle& style = params.style;
    addEdge(style.topBorder, true, kStart);
    addEdge(style.bottomBorder, true, kEnd);
    addEdge(style.leftBorder, false, kStart);
    addEdge(style.rightBorder, false, kEnd);
    addCorner(style.topLeftCorner, kStart, kStart);
    addCorner(style.topRightCorner, kEnd, kStart);
    addCorner(style.bottomRightCorner, kEnd, kEnd);
    addCorner(style.bottomLeftCorner, kStart, kEnd);
}

Node& BorderGroup::addPiece(const BorderPieceStyle& piece) {
    Node& node =
        insert(withErrorContext("newBorder - cant find border image", [&] { return newPiece(piece); }));
    node.xScale *= piece.xScale;
    node.yScale *= piece.yScale;
    return node;
}

void BorderGroup::addEdge(const std::optional<BorderPieceStyle>& style, bool isHorizontal, int side) {
    if (!style) return;
    BorderPieceStyle piece = *style;
    const double sideLength = isHorizontal ? size_.width : size_.height;
    const double startInset = isHorizontal ? piece.insets.left : piece.insets.top;
    const double endInset = isHorizontal ? piece.insets.right : piece.insets.bottom;
    double& length = isHorizontal ? piece.size.width : piece.size.height;
    if (length == 0) length = sideLength - startInset - endInset;

    Node& node = addPiece(piece);
    const double offset = startInset != 0 ? (length - sideLength) / 2 + startInset
                          : endInset != 0 ? (sideLength - length) / 2 - endInset
                                          : 0;
    const Size drawn = drawnSize(node);
    if (isHorizontal)
        node.moveTo({offset, side * (size_.height - drawn.height) / 2});
    else
        node.moveTo({side * (size_.width - drawn.width) / 2, offset});
}

void BorderGroup::addCorner(const std::optional<BorderPieceStyle>& style, int xSide, int ySide) {
    if (!style) return;
    Node& node = addPiece(*style);
    const Size drawn = drawnSize(node);
    const Insets& insets = style->insets;
    node.moveTo(
        {xSide * ((size_.width - drawn.width) / 2 - (xSide == kStart ? insets.left : insets.right)),
         ySide * ((size_.height - drawn.height) / 2 - (ySide == kStart ? insets.top : insets.bottom))});
}
