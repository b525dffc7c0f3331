#include "game/Configs/BlocksConfig.h"

#include <map>

namespace {

using enum BlockMaterial;

std::vector<BlockDrop> one(CollectibleType type) { return {{type, 1, 100}}; }

BlockInfo enemy(int maxHP, int attackPower, CollectibleType material, int experience) {
    return {.maxHP = maxHP,
            .drops = {{material, 1, 100}, {kCollectibleTypeExp, experience, 100}},
            .attackPower = attackPower};
}

std::map<BlockType, BlockInfo> makeBlocks() {
    const std::vector<BlockDrop> common{{kCollectibleTypeEnergy, 1, 1},
                                        {kCollectibleTypeCoin, 1, 30},
                                        {kCollectibleTypeHeart, 1, 10},
                                        {kCollectibleTypeHeart, 3, 5},
                                        {kCollectibleTypeExp, 1, 5}};
    return {
        {kBlock2TypeEntrance, {"block_entrance"}},
        {kBlock2TypeWallMine, {"block_mine"}},
        {kBlock2TypeWallRuin, {"block_ruin"}},
        {kBlock2TypeDirt, {"block_dirt", 1, kDirt, common}},
        {kBlock2TypeStone1, {"block_stone1", 5, kStone, common}},
        {kBlock2TypeStone2, {"block_stone2", 10, kStone, common}},
        {kBlock2TypeCoal, {"block_coal", 2, kStone, one(kCollectibleTypeCoal)}},
        {kBlock2TypeIron, {"block_iron", 5, kStone, one(kCollectibleTypeIron)}},
        {kBlock2TypeSilver, {"block_silver", 10, kStone, one(kCollectibleTypeSilver)}},
        {kBlock2TypeGold, {"block_gold", 15, kStone, one(kCollectibleTypeGold)}},
        {kBlock2TypeDwarfium, {"block_dwarfium", 20, kStone, one(kCollectibleTypeDwarfium)}},
        {kBlock2TypeFiregem, {"block_firegem", 30, kStone, one(kCollectibleTypeFiregem)}},
        {kBlock2TypeIcegen, {"block_icegem", 30, kStone, one(kCollectibleTypeIcegem)}},
        {kBlock2TypeMythril, {"block_mythril", 40, kStone, one(kCollectibleTypeMythril)}},
        {kBlock2TypeHeavenStone, {"block_heavenstone", 60, kStone, one(kCollectibleTypeHeavenStone)}},
        {kBlock2TypeTimestone, {"block_timestone", 80, kStone, one(kCollectibleTypeTimeStone)}},
        {kBlock2TypeChest, {"block_chest", 1, kWood}},
        {kBlock2TypeBluePrint, {"block_blueprint", 1, kStone}},
        {kBlock2TypeEnemy1, enemy(6, 2, kCollectibleTypeLeather, 9)},
        {kBlock2TypeEnemy2, enemy(10, 3, kCollectibleTypeBone, 10)},
        {kBlock2TypeEnemy3, enemy(12, 4, kCollectibleTypeHorn, 11)},
        {kBlock2TypeEnemy4, enemy(20, 5, kCollectibleTypeLeather, 12)},
        {kBlock2TypeEnemy5, enemy(14, 7, kCollectibleTypeScale, 13)},
        {kBlock2TypeEnemy6, enemy(14, 8, kCollectibleTypeBone, 14)},
        {kBlock2TypeEnemy7, enemy(26, 9, kCollectibleTypeHorn, 15)},
        {kBlock2TypeEnemy8, enemy(40, 12, kCollectibleTypeScale, 16)},
    };
}

}  // namespace

const BlockInfo* blockInfo(BlockType type) {
    static const std::map<BlockType, BlockInfo> blocks = makeBlocks();
    const auto found = blocks.find(type);
    return found == blocks.end() ? nullptr : &found->second;
}
