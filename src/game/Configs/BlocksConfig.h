// The blocks and enemies of the dig sites, with their drops.
#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "game/Configs/Collectibles.h"

struct SoundInfo;

// The type of a cell in a dig site, as stored in maps and save files.
enum BlockType : int {
    kBlock2TypeEmpty = 0,
    kBlock2TypeEntrance = 3,
    kBlock2TypeWallMine,
    kBlock2TypeWallRuin,
    kBlock2TypeDirt,
    kBlock2TypeStone1,
    kBlock2TypeStone2,
    kBlock2TypeCoal,
    kBlock2TypeIron,
    kBlock2TypeSilver,
    kBlock2TypeGold,
    kBlock2TypeDwarfium,
    kBlock2TypeFiregem,
    kBlock2TypeIcegen,
    kBlock2TypeMythril,
    kBlock2TypeHeavenStone,
    kBlock2TypeTimestone,
    kBlock2TypeChest,
    kBlock2TypeBluePrint,
    kBlock2TypeEmptyOutside = 24,
    kBlock2TypeEnemy1,
    kBlock2TypeEnemy2,
    kBlock2TypeEnemy3,
    kBlock2TypeEnemy4,
    kBlock2TypeEnemy5,
    kBlock2TypeEnemy6,
    kBlock2TypeEnemy7,
    kBlock2TypeEnemy8,
};

enum class BlockMaterial { kDirt, kStone, kWood };

struct BlockDrop {
    CollectibleType type;
    int amount;
    int weight;  // probability of this drop, in percent
};

struct BlockInfo {
    // Frame of GameTile2-sheet. For an enemy, the prefix of its frames NAME_idle and NAME_attack.
    std::string_view imageName{};
    int maxHP = 0;  // 0: can't be destroyed
    BlockMaterial material = BlockMaterial::kDirt;
    std::vector<BlockDrop> drops{};

    // These fields are only set for enemies.
    int attackPower = 0;
    const SoundInfo* hurtSound = nullptr;
    const SoundInfo* attackSound = nullptr;
    bool isGiant = false;  // dies in several clouds of smoke instead of one

    bool isEnemy() const { return attackPower > 0; }
};

const std::map<BlockType, BlockInfo>& allBlocks();

// Returns null for cells without a block.
const BlockInfo* blockInfo(BlockType type);

inline constexpr double kChanceOfPlayerCriticalAttack = 0.35;
inline constexpr double kChanceOfEnemyCriticalAttack = 0.1;
inline constexpr int kBombDamageOnEnemies = 10;
inline constexpr int kPotionRecoverAmmount = 20;
