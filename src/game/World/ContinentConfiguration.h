// A continent as data: as its map describes it, and with what the player has revealed of it.
#pragma once

#include <optional>
#include <vector>

#include "game/World/CellCoord.h"
#include "platform/Json.h"

// Property "type" of a continent map's layers.
enum LayerType : int {
    kLayerType1 = 1,  // lava
    kLayerType2,      // grass
    kLayerType3,
    kLayerType4,  // water: nothing to reveal there
    kLayerType5,  // exploration: the house, the dig sites and the cell states below
    kLayerType6,  // magic
    kLayerType7,
};

// A continent map's cell, as its save file keeps it.
enum BlockState : int {
    kBlockStateIdle = 1,       // under fog
    kBlockStateEmpty,          // revealed, with nothing on it
    kBlockStateTarget,         // can be entered
    kBlockStateTargetNoItems,  // a dig site whose relics and blueprints are all found
};

inline constexpr int kHouseCode = -1;  // on the exploration layer; a site stands there by its number

struct GridLayer {
    LayerType type = kLayerType1;
    Matrix<int> map;
};

struct ContinentConfiguration {
    std::vector<GridLayer> backgroundLayers;  // the lowest first
    GridLayer explorationLayer;
    Matrix<BlockState> explorationLayerState;
    std::optional<CellCoord> balloonCell;  // where the balloon stands

    int rows() const { return static_cast<int>(explorationLayer.map.size()); }
    int columns() const { return rows() == 0 ? 0 : static_cast<int>(explorationLayer.map.front().size()); }
    bool contains(CellCoord coord) const { return isWithin(explorationLayer.map, coord); }
};

// As it is for a player who is new there. Throws when the document isn't whole.
ContinentConfiguration continentFromMap(const Json& map);

// Lays the player's save over it. Throws, and changes nothing, when the save doesn't fit the map.
void applySaveData(const Json& save, ContinentConfiguration& continent);

Json toSaveData(const ContinentConfiguration& continent);
