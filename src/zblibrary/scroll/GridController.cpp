#include "zblibrary/scroll/GridController.h"

#include <cmath>
#include <stdexcept>
#include <utility>

#include "platform/Screen.h"
#include "zblibrary/core/Random.h"

namespace {

StageSpawner::Configuration configurationOf(const GridStyle& style) {
    const auto [width, height] = style.size;
    if (!(width > 0 && height > 0)) throw std::invalid_argument("GridStyle: the size must be positive");
    if (style.images.empty() && style.lastImage.column > 0 && !style.getImageForCoordinates)
        throw std::invalid_argument("GridStyle: getImageForCoordinates is missing");
    const auto scale = [](std::optional<double> cells, double size) {
        return cells ? std::optional(*cells * size) : std::nullopt;
    };
    const Insets& offset = style.offset;
    const StageSpawner::ExitOffsets& exit = style.exitOffset;
    return {.stageOffset = {offset.left * width, offset.top * height, offset.right * width,
                            offset.bottom * height},
            .stageExitOffset = {scale(exit.left, width), scale(exit.top, height), scale(exit.right, width),
                                scale(exit.bottom, height)}};
}

GridCell lastImageOf(const GridStyle& style) {
    if (style.images.empty()) return style.lastImage;
    return {static_cast<int>(style.images.front().size()), static_cast<int>(style.images.size())};
}

// Converts the column or row of a cell to the column or row of its image. Returns 0 if the cell has no image.
int imageIndex(int index, int count, bool loops) {
    if (loops && count > 0) return 1 + ((index - 1) % count + count) % count;
    return index >= 1 && index <= count ? index : 0;
}

}  // namespace

GridController::GridController(Group& group, GridStyle style)
    : StageSpawner({.group = group, .configuration = configurationOf(style)}),
      style_(std::move(style)),
      lastImage_(lastImageOf(style_)) {
    GridController::update(0);
}

GridCell GridController::indexForPosition(Point position) const {
    return {1 + static_cast<int>(std::floor(position.x / style_.size.width)),
            1 + static_cast<int>(std::floor(position.y / style_.size.height))};
}

Point GridController::positionForIndex(GridCell cell) const {
    return {(cell.column - 0.5) * style_.size.width, (cell.row - 0.5) * style_.size.height};
}

std::optional<GridCell> GridController::imageIndexForIndex(GridCell cell) const {
    const GridCell image{imageIndex(cell.column, lastImage_.column, style_.loops.x),
                         imageIndex(cell.row, lastImage_.row, style_.loops.y)};
    return image.column > 0 && image.row > 0 ? std::optional(image) : std::nullopt;
}

void GridController::loadCoordinate(Point topLeft) {
    const Rect& screen = Screen::geometry().visible;
    planCells({topLeft.x, topLeft.y, screen.width, screen.height});
}

void GridController::update(int tick) {
    planCells(getInsertFrame());
    StageSpawner::update(tick);
}

// Replaces the content of the buffer by the cells in `area` that have an image and don't exist yet. Cells
// that only touch the edge of `area` are included.
void GridController::planCells(const Rect& area) {
    clearBuffer();
    const auto [width, height] = style_.size;
    // Create nothing if `area` contains more than `kMaxCells` cells. A closing popup shrinks to almost 0, and
    // a huge number of tiny cells would then fit on the screen.
    constexpr double kMaxCells = 10'000;
    if (!(area.width / width * (area.height / height) < kMaxCells)) return;
    constexpr double kMaxCellIndex = 1e9;  // larger indexes may not fit into an int
    if (!(std::abs(area.x / width) < kMaxCellIndex && std::abs(area.y / height) < kMaxCellIndex)) return;
    const GridCell last = indexForPosition({area.right(), area.bottom()});
    GridCell cell;
    for (cell.row = static_cast<int>(std::ceil(area.y / height)); cell.row <= last.row; ++cell.row)
        for (cell.column = static_cast<int>(std::ceil(area.x / width)); cell.column <= last.column;
             ++cell.column)
            if (!occupied_.contains(cell) && imageIndexForIndex(cell))
                addParamsToBuffer(
                    {.trigger = {(cell.column - 1) * width, (cell.row - 1) * height, width, height}});
}

// If a row has fewer images than the first row, returns an empty image for the missing ones.
GridImageInfo GridController::imageAt(GridCell image) const {
    if (style_.images.empty()) return style_.getImageForCoordinates(image);
    const auto& row = style_.images[static_cast<size_t>(image.row - 1)];
    return image.column <= std::ssize(row) ? row[static_cast<size_t>(image.column - 1)] : GridImageInfo{};
}

Node* GridController::addItem(const StageItemParams& params) {
    const GridCell cell = indexForPosition(params.trigger.center());
    occupied_.insert(cell);
    const WeakRef<GridController> self(this);  // callbacks of the style may destroy this object
    const GridImageInfo info = imageAt(*imageIndexForIndex(cell));
    if (!self || info.image.image.empty()) return nullptr;

    auto picture = std::make_unique<Image>(info.image);
    const Point variation{randomBetween(0, info.offsetVariation.x), randomBetween(0, info.offsetVariation.y)};
    picture->moveTo(params.trigger.center() + info.offset + variation);
    const auto index = style_.getZIndexForItem ? style_.getZIndexForItem(*picture, cell) : std::nullopt;
    return self ? &group().insert(std::move(picture), index.value_or(Group::kOnTop)) : nullptr;
}

void GridController::removeItem(Item& item) {
    StageSpawner::removeItem(item);
    occupied_.erase(indexForPosition(item.params.trigger.center()));
}

// Returns a rectangle that contains both the cell and its image, which may be larger or smaller.
Rect GridController::rectOf(const Item& item) const {
    const Rect cell = getItemParamsRect(item.params);
    return item.node ? unite(cell, item.node->contentBounds()) : cell;
}
