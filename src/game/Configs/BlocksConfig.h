// What the blocks and enemies of a dig site are made of, and what they leave behind.
#pragma once

#include <vector>

#include "game/Configs/Constants.h"

enum class BlockMaterial { kDirt, kStone, kWood };

struct BlockDrop {
    CollectibleType type;
    int amount;
    int weight;  // in percent; what is missing to 100 drops nothing
};

struct BlockInfo {
    std::string_view imageName{};  // a frame of GameTile2-sheet; enemies are figures of their own
    int maxHP = 0;                 // 0 can't be dug
    BlockMaterial material = BlockMaterial::kDirt;
    std::vector<BlockDrop> drops{};
    int attackPower = 0;

    bool isEnemy() const { return attackPower > 0; }
};

// Null for a cell without a block.
const BlockInfo* blockInfo(BlockType type);
