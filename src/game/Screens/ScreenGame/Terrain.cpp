#include "game/Screens/ScreenGame/Terrain.h"

#include <algorithm>
#include <array>
#include <stdexcept>

#include "game/Screens/ScreenGame/ContinentCells.h"
#include "game/Screens/ScreenGame/FogTint.h"
#include "game/Screens/ScreenGame/ScreenGameStylesheet.h"

namespace {

constexpr int kReach = 1;                         // cells over which something tall or wide stands out
constexpr Color kShade{0.72F, 0.71F, 0.84F, 1};   // under fog
constexpr double kMostAside = 11, kMostDown = 8;  // units that a landmark stands off the middle of its cell

// So that no rows and columns show. Always the same for the same cell.
Point scatter(CellCoord place) {
    auto mixed = static_cast<unsigned>(place.col) * 73856093U ^ static_cast<unsigned>(place.row) * 19349663U;
    mixed = (mixed ^ mixed >> 13) * 1274126177U;
    const auto spread = [](unsigned bits) { return (bits & 0xFF) / 127.5 - 1; };
    return {spread(mixed >> 8) * kMostAside, spread(mixed >> 16) * kMostDown};
}

// What was built, and what is larger than a cell or two, stays where it is.
bool isStrewn(LayerType type, const Sheet::Frame& frame) {
    constexpr std::array kPlaced{"grass_field", "grass_mill", "magic_arch", "lava_volcano"};
    return type == kLayerType7 && frame.size.width > kCellSize && frame.size.width < 2 * kCellSize &&
           std::ranges::none_of(kPlaced, [&](const char* name) { return frame.name.starts_with(name); });
}

}  // namespace

Terrain::Terrain(const ContinentConfiguration& continent, const BlockTiles& tiles, const FogDensity& fog)
    : continent_(continent), fog_(fog), sheet_(Sheet::load(ScreenGameStylesheet::tilesImageSheet)) {
    const auto names = visibleTiles(tiles, continent.backgroundLayers);
    for (size_t i = 0; i < names.size(); ++i) {
        Matrix<Tile>& rows = layers_.emplace_back(names[i].size());
        for (CellCoord place{.row = 1}; place.row <= continent.rows(); ++place.row) {
            std::vector<Tile>& row = rows[place.row - 1];
            for (place.col = 1; place.col <= continent.columns(); ++place.col) {
                const std::string* wanted = at(names[i], place);
                if (!wanted) continue;
                const Sheet::Frame* frame = sheet_->frame(*wanted);
                if (!frame) throw std::logic_error("ERROR : Terrain : cant find image " + *wanted);
                Point middle = cellCenter(place, kCell);
                if (isStrewn(continent.backgroundLayers[i].type, *frame)) middle = middle + scatter(place);
                const Rect box = frame->rect();
                row.push_back({.uv = sheet_->uvOf(frame->sourceRect),
                               .rect = {middle.x + box.x, middle.y + box.y, box.width, box.height},
                               .isInSea = fog.isSea(place)});
            }
            // What stands farther down stands in front.
            std::ranges::stable_sort(row, {}, [](const Tile& tile) { return tile.rect.bottom(); });
        }
    }
}

Rect Terrain::box() const { return {0, 0, continent_.columns() * kCellSize, continent_.rows() * kCellSize}; }

void Terrain::draw(Painter& painter) const {
    const CellRange seen = visibleCells(*this, continent_, kReach);
    const FogTint land{.fog = fog_, .sea = FogDensity::Sea::kIgnored, .openColor = {}, .foggedColor = kShade};
    const double left = (seen.first.col - 1) * kCellSize, right = seen.last.col * kCellSize;
    for (const Matrix<Tile>& rows : layers_)
        for (int row = seen.first.row; row <= seen.last.row; ++row)
            for (const Tile& tile : rows[row - 1]) {
                if (tile.rect.x >= right || tile.rect.right() <= left) continue;
                if (tile.isInSea)
                    painter.drawTexture(sheet_->texture(), tile.uv, tile.rect);
                else
                    land.paint(painter, sheet_->texture(), tile.uv, tile.rect);
            }
}
