// The data of a dig site: its map, or its state after the last visit.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/Configs/BlocksConfig.h"
#include "game/World/CellCoord.h"
#include "platform/Json.h"

struct ExplorationBlockState {
    BlockType blockType = kBlock2TypeEmpty;
    std::optional<int> currentHP;  // only for blocks that were hit but not destroyed
};

// An object that the player finds by destroying its block. Relics are hidden in blocks of dirt. Chests and
// blueprints have their own types of blocks.
struct CollectionObject {
    enum class Type { kRelic, kBlueprint, kChest };
    Type type = Type::kRelic;
    CellCoord coord;
    std::string contentName;  // id of the relic or blueprint, or key of the chest's reward
};

struct SpecialCollectibles {
    int totalRelics = 0;
    int totalBluePrints = 0;
    int relicsCollected = 0;
    int bluePrintsCollected = 0;

    int total() const { return totalRelics + totalBluePrints; }
    int collected() const { return relicsCollected + bluePrintsCollected; }
};

struct DialogueLine {
    std::string character;  // Diru, Deze or Roveze
    std::string dialogue;
};

struct GridConfiguration {
    Size blockSize;
    Matrix<ExplorationBlockState> blockStates;
    std::vector<CollectionObject> collectionObjects;  // only those that aren't found yet
    SpecialCollectibles specialCollectibles;
    std::string digSiteType;
    std::string digSiteName;
    std::vector<DialogueLine> dialogue;  // only for the talking statues on the continent map
    // The cell that the screen shows first: the last destroyed block, or else the start cell of the map.
    std::optional<CellCoord> focusCell;

    int rows() const { return static_cast<int>(blockStates.size()); }
    int columns() const { return blockStates.empty() ? 0 : static_cast<int>(blockStates.front().size()); }
    bool isMine() const { return digSiteType.find("Mine") != std::string::npos; }
    bool isRuin() const { return digSiteType.find("Ruin") != std::string::npos; }
};

// Throws if the map is invalid. But cells with an unknown block type only become empty.
GridConfiguration configurationFromMap(const Json& map);

// Replaces the cells, objects and name of the site with those of the player's save file. The size may change,
// because the save file may be older than the map. If the file is invalid, throws and leaves `site`
// unchanged.
void applySaveData(const Json& save, GridConfiguration& site);

Json toSaveData(const GridConfiguration& configuration);
