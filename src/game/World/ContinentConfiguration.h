// The data of a continent: its map, and the cells that the player has revealed.
#pragma once

#include <optional>
#include <vector>

#include "game/World/CellCoord.h"
#include "platform/Json.h"

// Property "type" of the layers in a continent's map.
enum LayerType : int {
    kLayerType1 = 1,  // lava
    kLayerType2,      // grass
    kLayerType3,
    kLayerType4,  // water, which can't be revealed
    kLayerType5,  // exploration layer: the house with the workshop, dig sites, stone men (talking statues)
    kLayerType6,  // ground of the magic continent Aesis
    kLayerType7,
};

// The state of a cell on the exploration layer, as stored in the save file.
enum BlockState : int {
    kBlockStateIdle = 1,       // under fog
    kBlockStateEmpty,          // revealed and empty, or water
    kBlockStateTarget,         // revealed, with the workshop, a dig site or a stone man
    kBlockStateTargetNoItems,  // a dig site whose relics and blueprints are all found
};

// The code of the house with the workshop on the exploration layer. Codes above 0 are the numbers of dig
// sites and stone men (talking statues).
inline constexpr int kHouseCode = -1;

struct GridLayer {
    LayerType type = kLayerType1;
    Matrix<int> map;
};

struct ContinentConfiguration {
    std::vector<GridLayer> backgroundLayers;  // lowest first
    GridLayer explorationLayer;
    Matrix<BlockState> explorationLayerState;
    std::optional<CellCoord> balloonCell;

    int rows() const { return static_cast<int>(explorationLayer.map.size()); }
    int columns() const { return rows() == 0 ? 0 : static_cast<int>(explorationLayer.map.front().size()); }
    bool contains(CellCoord coord) const { return isWithin(explorationLayer.map, coord); }
};

// Returns the continent as new players see it. Throws if the map is invalid, but not if only the house is
// missing.
ContinentConfiguration continentFromMap(const Json& map);

// Applies the player's save file to the continent. If the file doesn't fit the map, throws and leaves
// `continent` unchanged.
void applySaveData(const Json& save, ContinentConfiguration& continent);

Json toSaveData(const ContinentConfiguration& continent);
