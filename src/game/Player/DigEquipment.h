// The effects of the hero's equipment in dig sites, and the drops of destroyed blocks.
#pragma once

#include <map>
#include <vector>

#include "game/Configs/BlocksConfig.h"
#include "zblibrary/core/ZBMath.h"

struct DigTool {
    int power = 1;
    std::map<BlockType, int> bonusAttack{};
    std::vector<BlockDrop> bonusDrops{};  // `weight` is added to the block's probability of this drop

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

// Returns the possible amounts of each pickup type that the block can drop, with their probabilities in
// percent. The amount 0 is included. Equipment can raise the probability of a drop, but can't add a new one.
std::map<CollectibleType, std::vector<Weighted>> dropChances(const BlockInfo& block,
                                                             const DigEquipment& equipment);

// Chooses the drops of a destroyed block at random, separately for each pickup type.
std::vector<Drop> rollDrops(const BlockInfo& block, const DigEquipment& equipment, Random& random);
