// A dig site as data: as its map describes it, or as the last visit left it.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/Configs/Constants.h"
#include "platform/Geometry.h"
#include "platform/Json.h"

// A cell of the grid, counted from 1 at the top left.
struct Place {
    int col = 0;
    int row = 0;

    friend auto operator<=>(const Place&, const Place&) = default;
};

struct ExplorationBlockState {
    BlockType blockType = kBlock2TypeEmpty;
    std::optional<int> currentHP;  // only of a block that was hit and still stands
};

// What lies hidden under a block.
struct CollectionObject {
    enum class Type { kRelic, kBlueprint, kChest };
    Type type = Type::kRelic;
    Place place;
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
    std::vector<std::vector<ExplorationBlockState>> blockStates;  // row by row
    std::vector<CollectionObject> collectionObjects;              // those still hidden
    SpecialCollectibles specialCollectibles;
    std::string digSiteType;
    std::string digSiteName;
    std::vector<DialogueLine> dialogue;  // a stone man has nothing but this
    std::optional<Place> lastPlace;      // where to look first

    int rows() const { return static_cast<int>(blockStates.size()); }
    int columns() const { return blockStates.empty() ? 0 : static_cast<int>(blockStates.front().size()); }
    bool isMine() const { return digSiteType.find("Mine") != std::string::npos; }
    bool isRuin() const { return digSiteType.find("Ruin") != std::string::npos; }
    bool isStoneMan() const { return digSiteType == "kStoneMan"; }
};

// Both throw when the document isn't whole.
GridConfiguration configurationFromMap(const Json& map);
GridConfiguration configurationFromSave(const Json& save);

Json saveFrom(const GridConfiguration& configuration);
