// A dig site as data: as its map describes it, or as the last visit left it.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/Configs/BlocksConfig.h"
#include "game/World/CellCoord.h"
#include "platform/Json.h"

struct ExplorationBlockState {
    BlockType blockType = kBlock2TypeEmpty;
    std::optional<int> currentHP;  // only of a block that was hit and still stands
};

// What lies hidden under a block.
struct CollectionObject {
    enum class Type { kRelic, kBlueprint, kChest };
    Type type = Type::kRelic;
    CellCoord coord;
    std::string contentName;  // number of the relic or blueprint, or the key of the chest's reward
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
    std::vector<CollectionObject> collectionObjects;  // those still hidden
    SpecialCollectibles specialCollectibles;
    std::string digSiteType;
    std::string digSiteName;
    std::vector<DialogueLine> dialogue;  // a stone man has nothing but this
    std::optional<CellCoord> lastCell;   // where to look first

    int rows() const { return static_cast<int>(blockStates.size()); }
    int columns() const { return blockStates.empty() ? 0 : static_cast<int>(blockStates.front().size()); }
    bool isMine() const { return digSiteType.find("Mine") != std::string::npos; }
    bool isRuin() const { return digSiteType.find("Ruin") != std::string::npos; }
};

// Throws when the document isn't whole.
GridConfiguration configurationFromMap(const Json& map);

// Puts what the player has left of a site in the place of its map, which an update may have made larger or
// smaller. Throws, and changes nothing, when the save isn't whole.
void applySaveData(const Json& save, GridConfiguration& site);

Json toSaveData(const GridConfiguration& configuration);
