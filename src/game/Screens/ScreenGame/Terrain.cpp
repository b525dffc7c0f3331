#include "game/Screens/ScreenGame/Terrain.h"

#include <stdexcept>

#include "game/Screens/ScreenGame/ContinentCells.h"
#include "game/Screens/ScreenGame/ScreenGameStylesheet.h"
#include "platform/Painter.h"

namespace {
constexpr int kReach = 1;  // cells over which something tall or wide stands out
}  // namespace

Terrain::Terrain(const ContinentConfiguration& continent, const BlockTiles& tiles)
    : continent_(continent), sheet_(Sheet::load(ScreenGameStylesheet::tilesImageSheet)) {
    for (const auto& names : visibleTiles(tiles, continent.backgroundLayers)) {
        auto& layer = layers_.emplace_back();
        for (const auto& row : names) {
            auto& frames = layer.emplace_back();
            for (const std::string* frame : row) {
                frames.push_back(frame ? sheet_->frame(*frame) : nullptr);
                if (frame && !frames.back())
                    throw std::logic_error("ERROR : Terrain : cant find image " + *frame);
            }
        }
    }
}

Rect Terrain::box() const { return {0, 0, continent_.columns() * kCellSize, continent_.rows() * kCellSize}; }

void Terrain::draw(Painter& painter) const {
    const CellRange seen = visibleCells(*this, continent_, kReach);
    for (const auto& layer : layers_)
        for (Place place = seen.first; place.row <= seen.last.row; ++place.row)
            for (place.col = seen.first.col; place.col <= seen.last.col; ++place.col) {
                const Sheet::Frame* frame = at(layer, place);
                if (!frame) continue;
                const Point middle = positionForCoordinates(place);
                painter.picture(sheet_->texture(), sheet_->partOf(frame->packed), frame->place(),
                                {.tx = middle.x, .ty = middle.y}, {});
            }
}
