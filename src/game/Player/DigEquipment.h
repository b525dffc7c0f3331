// The effects of the hero's equipment in dig sites, and the drops of destroyed blocks.
#pragma once

#include <map>
#include <vector>

#include "game/Configs/BlocksConfig.h"
#include "zblibrary/core/ZBMath.h"

struct DigTool {
    int power = 1;
    std::map<BlockType, int> bonusAttack{};  // additional power against these blocks
    std::vector<BlockDrop> bonusDrops{};     // increase the probability of a block's drops

    int bonusAgainst(BlockType type) const {
        const auto found = bonusAttack.find(type);
        return found == bonusAttack.end() ? 0 : found->second;
    }
};

struct DigEquipment {
    DigTool pick;
    DigTool weapon;
    DigTool armor;
};

struct Drop {
    CollectibleType type;
    int amount;

    friend bool operator==(const Drop&, const Drop&) = default;
};

// Returns the possible amounts of each pickup type, also 0, with their probabilities in percent. A bonus
// raises the probability of a drop that the block already has, but never adds a new drop.
std::map<CollectibleType, std::vector<Weighted>> dropChances(const BlockInfo& block,
                                                             const DigEquipment& equipment);

// Returns random drops for a destroyed block. The amount of each pickup type is drawn separately.
std::vector<Drop> rollDrops(const BlockInfo& block, const DigEquipment& equipment, Random& random);
