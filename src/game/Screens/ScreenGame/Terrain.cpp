#include "game/Screens/ScreenGame/Terrain.h"

#include <algorithm>
#include <array>
#include <stdexcept>

#include "game/Screens/ScreenGame/ContinentCells.h"
#include "game/Screens/ScreenGame/FogTint.h"
#include "game/Screens/ScreenGame/ScreenGameStylesheet.h"

namespace {

constexpr int kOverhangCells = 1;  // also draw cells beside the screen, because large tiles reach into it
constexpr Color kFogShade{0.72F, 0.71F, 0.84F, 1};
constexpr double kMaxScatterX = 11, kMaxScatterY = 8;  // units from the middle of the cell

// Returns a random offset, so that the tiles don't form visible rows and columns. It is always the same for
// the same cell.
Point scatter(CellCoord coord) {
    auto hash = static_cast<unsigned>(coord.col) * 73856093U ^ static_cast<unsigned>(coord.row) * 19349663U;
    hash = (hash ^ hash >> 13) * 1274126177U;
    const auto spread = [](unsigned bits) { return (bits & 0xFF) / 127.5 - 1; };
    return {spread(hash >> 8) * kMaxScatterX, spread(hash >> 16) * kMaxScatterY};
}

// Returns whether a tile gets a random offset. Only objects on the ground (layer 7) get one, such as trees
// and hills. Exceptions: very large objects, `kFixedTiles`, and tiles that are one cell wide and must fit
// together, such as paths and rivers.
bool isScattered(LayerType type, const Sheet::Frame& frame) {
    constexpr std::array kFixedTiles{"grass_field", "grass_mill", "magic_arch", "lava_volcano"};
    return type == kLayerType7 && frame.size.width > kCellSide && frame.size.width < 2 * kCellSide &&
           std::ranges::none_of(kFixedTiles, [&](const char* name) { return frame.name.starts_with(name); });
}

}  // namespace

Terrain::Terrain(const ContinentConfiguration& continent, const BlockTiles& tiles, const FogDensity& fog)
    : continent_(continent), fog_(fog), sheet_(Sheet::load(ScreenGameStylesheet::tilesImageSheet)) {
    const auto names = visibleTiles(tiles, continent.backgroundLayers);
    for (size_t i = 0; i < names.size(); ++i) {
        Matrix<Tile>& rows = layers_.emplace_back(names[i].size());
        for (CellCoord coord{.row = 1}; coord.row <= continent.rows(); ++coord.row) {
            std::vector<Tile>& row = rows[coord.row - 1];
            for (coord.col = 1; coord.col <= continent.columns(); ++coord.col) {
                const std::string* frameName = at(names[i], coord);
                if (!frameName) continue;
                const Sheet::Frame* frame = sheet_->frame(*frameName);
                if (!frame) throw std::logic_error("ERROR : Terrain : cant find image " + *frameName);
                Point center = cellCenter(coord, kCellSize);
                if (isScattered(continent.backgroundLayers[i].type, *frame)) center = center + scatter(coord);
                const Rect box = frame->rect();
                row.push_back({.uv = sheet_->uvOf(frame->sourceRect),
                               .rect = {center.x + box.x, center.y + box.y, box.width, box.height},
                               .isInSea = fog.isSea(coord)});
            }
            // Tiles that are lower on the screen are nearer to the player, so draw them last.
            std::ranges::stable_sort(row, {}, [](const Tile& tile) { return tile.rect.bottom(); });
        }
    }
}

Rect Terrain::box() const { return {0, 0, continent_.columns() * kCellSide, continent_.rows() * kCellSide}; }

void Terrain::draw(Painter& painter) const {
    const CellRange visibleRange = visibleCells(*this, continent_, kOverhangCells);
    const FogTint fogTint{
        .fog = fog_, .sea = FogDensity::Sea::kIgnored, .openColor = {}, .foggedColor = kFogShade};
    const double left = (visibleRange.first.col - 1) * kCellSide, right = visibleRange.last.col * kCellSide;
    for (const Matrix<Tile>& rows : layers_)
        for (int row = visibleRange.first.row; row <= visibleRange.last.row; ++row)
            for (const Tile& tile : rows[row - 1]) {
                if (tile.rect.x >= right || tile.rect.right() <= left) continue;
                if (tile.isInSea)
                    painter.drawTexture(sheet_->texture(), tile.uv, tile.rect);
                else
                    fogTint.paint(painter, sheet_->texture(), tile.uv, tile.rect);
            }
}
