// What the hero's equipment does under the ground, and what breaks out of a block when he uses it.
#pragma once

#include <map>
#include <vector>

#include "game/Configs/BlocksConfig.h"
#include "zblibrary/core/ZBMath.h"

struct DigTool {
    int power = 1;
    std::map<BlockType, int> bonusAttack{};  // more power against these blocks
    std::vector<BlockDrop> bonusDrops{};     // their weights are added to those of a block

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

// How often each amount of a pickup comes out of a block, 0 among them. A bonus makes a drop of the block
// more likely, it never adds one.
std::map<CollectibleType, std::vector<Weighted>> dropChances(const BlockInfo& block,
                                                             const DigEquipment& equipment);

// Each kind of pickup is drawn by itself.
std::vector<Drop> rollDrops(const BlockInfo& block, const DigEquipment& equipment, Random& random);
