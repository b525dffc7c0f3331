#include "zblibrary/style/TiledImage.h"

#include <fmt/format.h>

#include <stdexcept>

namespace {

// Calls `add` until the tiles cover `length` and there are at least `count`. `add` creates a tile, or a whole
// row of tiles, at the given offset. It returns the distance to the next tile or row.
template <class Add>
void layTiles(double length, int count, std::string_view stepName, Add&& add) {
    double position = 0;
    for (int i = 0; position < length || i < count; ++i) {
        const double distance = add(position, i);
        if (!(distance > 0)) throw std::runtime_error(fmt::format("ERROR: Style : {} is negative", stepName));
        constexpr int kMaxTiles = 10'000;
        if (!(length / distance <= kMaxTiles) || count > kMaxTiles)
            throw std::runtime_error(fmt::format("ERROR: Style : {} is too small for {}", stepName, length));
        position += distance;
    }
}

}  // namespace

TiledImage::TiledImage(const Params& params) {
    moveTo(params.position);
    const Tiling& tiling = params.tiling;
    const bool isWide = tiling.width > 0 || tiling.horizontalTiles > 0;
    const bool isHigh = tiling.height > 0 || tiling.verticalTiles > 0;
    if (isWide && isHigh)
        addBlock(params);
    else
        addLine(isWide ? Line::kHorizontal : Line::kVertical, *this, params);
}

Group& TiledImage::addLine(Line line, Group& to, const Params& params) {
    const Tiling& tiling = params.tiling;
    const bool isHorizontal = line == Line::kHorizontal;
    const std::string_view operation = isHorizontal ? "addNewHorizontalLine" : "addNewVerticalLine";
    const double length = isHorizontal ? tiling.width : tiling.height;
    Group& group = to.add<Group>();
    layTiles(length, isHorizontal ? tiling.horizontalTiles : tiling.verticalTiles,
             fmt::format("{} - {}", operation,
                         isHorizontal ? "tileOffsetX + tile width" : "tileOffsetY + tile height"),
             [&](double offset, int i) {
                 try {
                     images_.push_back(&group.insert(
                         params.newImage ? params.newImage() : std::make_unique<Image>(params.image)));
                 } catch (const std::exception& error) {
                     throw std::runtime_error(
                         fmt::format("ERROR : Style : {} - invalid tile image\n{}", operation, error.what()));
                 }
                 Node& tile = *images_.back();
                 const Size size = rotatedSize({tile.width(), tile.height()}, tile.rotation);
                 const bool isOdd = i % 2 == 1;
                 if (isHorizontal) {
                     tile.x = offset;
                     if (tiling.mirrorHorizontally && isOdd) tile.xScale *= -1;
                     return size.width + tiling.tileOffsetX;
                 }
                 tile.y = offset;
                 if (tiling.mirrorVertically && isOdd) tile.yScale *= -1;
                 return size.height + tiling.tileOffsetY;
             });
    if (!tiling.constrainScale && length > 0) isHorizontal ? group.setWidth(length) : group.setHeight(length);
    return group;
}

void TiledImage::addBlock(const Params& params) {
    const Tiling& tiling = params.tiling;
    Group& block = add<Group>();
    layTiles(tiling.height, tiling.verticalTiles, "addNewBlock - tileOffsetY + line height",
             [&](double offset, int i) {
                 Group& line = addLine(Line::kHorizontal, block, params);
                 const double height = line.height();
                 line.y = offset;
                 if (tiling.mirrorVertically && i % 2 == 1) line.yScale *= -1;
                 return height + tiling.tileOffsetY;
             });
    if (!tiling.constrainScale && tiling.height > 0) block.setHeight(tiling.height);
}

void TiledImage::setFillColor(const Color& color) {
    for (Node* image : images_) image->tint = color;
}

TiledSprite::TiledSprite(const Params& params)
    : TiledImage(
          {.tiling = params.tiling, .newImage = [&] { return std::make_unique<Sprite>(params.sprite); }}) {}

void TiledSprite::play() {
    for (Node* sprite : images()) static_cast<Sprite*>(sprite)->play();
}

void TiledSprite::pause() {
    for (Node* sprite : images()) static_cast<Sprite*>(sprite)->pause();
}

void TiledSprite::setSequence(std::string_view sequence) {
    for (Node* sprite : images()) static_cast<Sprite*>(sprite)->setSequence(sequence);
}
