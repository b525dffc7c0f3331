#include "game/Screens/ScreenGame/Terrain.h"

#include <array>
#include <stdexcept>

#include "game/Screens/ScreenGame/ContinentCells.h"
#include "game/Screens/ScreenGame/FogCover.h"
#include "game/Screens/ScreenGame/ScreenGameStylesheet.h"
#include "platform/Painter.h"

namespace {

constexpr int kReach = 1;                         // cells over which something tall or wide stands out
constexpr Color kShade{0.72F, 0.71F, 0.84F, 1};   // under fog
constexpr double kMostAside = 11, kMostDown = 8;  // units that a landmark stands off the middle of its cell
constexpr std::array kSquare{"grass_field", "grass_mill", "magic_arch",
                             "lava_volcano"};  // stand where they are

// Nature plants nothing in rows. Always the same for the same cell.
Point scatter(Place place) {
    auto mixed = static_cast<unsigned>(place.col) * 73856093U ^ static_cast<unsigned>(place.row) * 19349663U;
    mixed = (mixed ^ mixed >> 13) * 1274126177U;
    const auto spread = [](unsigned bits) { return (bits & 0xFF) / 127.5 - 1; };
    return {spread(mixed >> 8) * kMostAside, spread(mixed >> 16) * kMostDown};
}

bool isLandmark(LayerType type, const Sheet::Frame& frame) {
    return type == kLayerType7 && frame.size.width > kCellSize &&
           std::ranges::find(kSquare, frame.name) == kSquare.end();
}

Color shade(double fog) {
    const auto part = static_cast<float>(fog);
    return {1 - (1 - kShade.r) * part, 1 - (1 - kShade.g) * part, 1 - (1 - kShade.b) * part, 1};
}

// Where the shade changes its slope between two places, and these themselves.
std::vector<double> cuts(double from, double to) {
    std::vector<double> result{from};
    for (double border = std::floor(from / kCellSize) * kCellSize; border < to; border += kCellSize)
        for (const double line : {border, border + FogCover::kEdge, border + kCellSize - FogCover::kEdge})
            if (line > from && line < to) result.push_back(line);
    result.push_back(to);
    return result;
}

}  // namespace

Terrain::Terrain(const ContinentConfiguration& continent, const BlockTiles& tiles, const FogCover& fog)
    : continent_(continent), fog_(fog), sheet_(Sheet::load(ScreenGameStylesheet::tilesImageSheet)) {
    const auto names = visibleTiles(tiles, continent.backgroundLayers);
    for (size_t i = 0; i < names.size(); ++i) {
        auto& layer = layers_.emplace_back(names[i].size(), std::vector<Tile>(names[i].front().size()));
        for (Place place{.row = 1}; place.row <= continent.rows(); ++place.row)
            for (place.col = 1; place.col <= continent.columns(); ++place.col) {
                const std::string* wanted = at(names[i], place);
                if (!wanted) continue;
                const Sheet::Frame* frame = sheet_->frame(*wanted);
                if (!frame) throw std::logic_error("ERROR : Terrain : cant find image " + *wanted);
                Point middle = positionForCoordinates(place);
                if (isLandmark(continent.backgroundLayers[i].type, *frame)) middle = middle + scatter(place);
                const Rect box = frame->place();
                at(layer, place) = {frame, {middle.x + box.x, middle.y + box.y, box.width, box.height}};
            }
    }
}

Rect Terrain::box() const { return {0, 0, continent_.columns() * kCellSize, continent_.rows() * kCellSize}; }

void Terrain::draw(Painter& painter) const {
    const CellRange seen = visibleCells(*this, continent_, kReach);
    for (const auto& layer : layers_)
        for (Place place = seen.first; place.row <= seen.last.row; ++place.row)
            for (place.col = seen.first.col; place.col <= seen.last.col; ++place.col)
                if (const Tile& tile = at(layer, place); tile.frame) paint(painter, tile, fog_.isSea(place));
}

void Terrain::paint(Painter& painter, const Tile& tile, bool isInSea) const {
    const Rect part = sheet_->partOf(tile.frame->packed);
    const Rect& place = tile.place;
    if (isInSea) return painter.picture(sheet_->texture(), part, place);
    const Place first = cellAt({place.x, place.y}), last = cellAt({place.right() - 1, place.bottom() - 1});
    bool isEven = true;
    for (Place each = first; each.row <= last.row; ++each.row)
        for (each.col = first.col; each.col <= last.col; ++each.col)
            isEven = isEven && fog_.isEven(each) && fog_.over(each) == fog_.over(first);
    if (isEven) return painter.picture(sheet_->texture(), part, place, {}, shade(fog_.over(first)));

    const std::vector<double> across = cuts(place.x, place.right()), down = cuts(place.y, place.bottom());
    const auto corner = [&](size_t col, size_t row) {
        const Point spot{across[col], down[row]};
        return Painter::Corner{spot,
                               {part.x + (spot.x - place.x) / place.width * part.width,
                                part.y + (spot.y - place.y) / place.height * part.height},
                               shade(fog_.at(spot))};
    };
    for (size_t row = 0; row + 1 < down.size(); ++row)
        for (size_t col = 0; col + 1 < across.size(); ++col)
            painter.quad(&sheet_->texture(), {corner(col, row), corner(col + 1, row),
                                              corner(col + 1, row + 1), corner(col, row + 1)});
}
