/*
 * Builds the table of block properties and looks up single types in it. Ordinary blocks are
 * written directly as table entries, while enemies come from a more compact list and are converted
 * to the same kind of entry. The table is built on first use and stays unchanged until the program
 * ends, so callers may keep the references and pointers they get.
 */
#include "game/Configs/BlocksConfig.h"

#include "game/Configs/ZBAudioConfig.h"

namespace {

using enum BlockMaterial;

// A list with one entry of amount 1. Its last value, 100, is the same as in the enemies' drops.
std::vector<BlockDrop> alwaysDrops(CollectibleType type) { return {{type, 1, 100}}; }

// One row of the enemy table, with just the values that differ between enemies; makeBlocks() turns
// it into a BlockInfo. The sounds are references, so a row can't leave them out.
struct Enemy {
    BlockType type;
    std::string_view framePrefix;  // its frames are PREFIX_idle and PREFIX_attack
    int life;
    int attack;
    CollectibleType material;
    int experience;
    const SoundInfo& hurtSound;
    const SoundInfo& attackSound;
    bool isGiant = false;
};
// Gives the last value of a row a readable name; rows without it keep the default, false.
constexpr bool kGiant = true;
// The values are matched by position. Life, attack and experience are all integers, so swapping
// them still compiles: enemy1 has 6 life, 2 attack and gives 9 experience.
constexpr Enemy kEnemies[] = {
    {kBlock2TypeEnemy1, "enemy1", 6, 2, kCollectibleTypeLeather, 9, kSFXEnemy1Damage, kSFXEnemy1Attack},
    {kBlock2TypeEnemy2, "enemy2", 10, 3, kCollectibleTypeBone, 10, kSFXEnemy2Damage, kSFXEnemy2Attack},
    {kBlock2TypeEnemy3, "enemy3", 12, 4, kCollectibleTypeHorn, 11, kSFXEnemy3Damage, kSFXEnemy3Attack},
    {kBlock2TypeEnemy4, "enemy4", 20, 5, kCollectibleTypeLeather, 12, kSFXEnemy4Damage, kSFXEnemy4Attack},
    {kBlock2TypeEnemy5, "enemy5", 14, 7, kCollectibleTypeScale, 13, kSFXEnemy5Damage, kSFXEnemy5Attack},
    {kBlock2TypeEnemy6, "enemy6", 14, 8, kCollectibleTypeBone, 14, kSFXEnemy6Damage, kSFXEnemy6Attack},
    {kBlock2TypeEnemy7, "enemy7", 26, 9, kCollectibleTypeHorn, 15, kSFXEnemy7Damage, kSFXEnemy7Attack,
     kGiant},
    {kBlock2TypeEnemy8, "enemy8", 40, 12, kCollectibleTypeScale, 16, kSFXEnemy8Damage, kSFXEnemy8Attack,
     kGiant},
};

std::map<BlockType, BlockInfo> makeBlocks() {
    // Shared by dirt and both plain stones, each of which gets its own copy. Hearts appear twice
    // on purpose of amount: one entry gives 1, the other 3.
    const std::vector<BlockDrop> common{{kCollectibleTypeEnergy, 1, 1},
                                        {kCollectibleTypeCoin, 1, 30},
                                        {kCollectibleTypeHeart, 1, 10},
                                        {kCollectibleTypeHeart, 3, 5},
                                        {kCollectibleTypeExp, 1, 5}};
    // Values that an entry leaves out keep the defaults of BlockInfo, as for the entrance and the
    // walls, which have only an image name.
    std::map<BlockType, BlockInfo> blocks{
        {kBlock2TypeEntrance, {"block_entrance"}},
        {kBlock2TypeWallMine, {"block_mine"}},
        {kBlock2TypeWallRuin, {"block_ruin"}},
        {kBlock2TypeDirt, {"block_dirt", 1, kDirt, common}},
        {kBlock2TypeStone1, {"block_stone1", 5, kStone, common}},
        {kBlock2TypeStone2, {"block_stone2", 10, kStone, common}},
        {kBlock2TypeCoal, {"block_coal", 2, kStone, alwaysDrops(kCollectibleTypeCoal)}},
        {kBlock2TypeIron, {"block_iron", 5, kStone, alwaysDrops(kCollectibleTypeIron)}},
        {kBlock2TypeSilver, {"block_silver", 10, kStone, alwaysDrops(kCollectibleTypeSilver)}},
        {kBlock2TypeGold, {"block_gold", 15, kStone, alwaysDrops(kCollectibleTypeGold)}},
        {kBlock2TypeDwarfium, {"block_dwarfium", 20, kStone, alwaysDrops(kCollectibleTypeDwarfium)}},
        {kBlock2TypeFiregem, {"block_firegem", 30, kStone, alwaysDrops(kCollectibleTypeFiregem)}},
        {kBlock2TypeIcegen, {"block_icegem", 30, kStone, alwaysDrops(kCollectibleTypeIcegem)}},
        {kBlock2TypeMythril, {"block_mythril", 40, kStone, alwaysDrops(kCollectibleTypeMythril)}},
        {kBlock2TypeHeavenStone, {"block_heavenstone", 60, kStone, alwaysDrops(kCollectibleTypeHeavenStone)}},
        {kBlock2TypeTimestone, {"block_timestone", 80, kStone, alwaysDrops(kCollectibleTypeTimeStone)}},
        {kBlock2TypeChest, {"block_chest", 1, kWood}},
        {kBlock2TypeBluePrint, {"block_blueprint", 1, kStone}},
    };
    // Assigning through the index adds the type, or replaces an entry that the list above already
    // has for it. For enemy7 this gives 26 hit points, an attack power of 9, and drops of one horn
    // and 15 experience. Taking the address of a reference yields the sound itself, so the
    // pointers don't depend on the row.
    for (const Enemy& enemy : kEnemies)
        blocks[enemy.type] = {
            .imageName = enemy.framePrefix,
            .maxHP = enemy.life,
            .drops = {{enemy.material, 1, 100}, {kCollectibleTypeExp, enemy.experience, 100}},
            .attackPower = enemy.attack,
            .hurtSound = &enemy.hurtSound,
            .attackSound = &enemy.attackSound,
            .isGiant = enemy.isGiant};
    return blocks;
}

}  // namespace

const std::map<BlockType, BlockInfo>& allBlocks() {
    // A local static is initialised once, at the first call, even if several threads call at the
    // same time. Static objects in other files can therefore use the table during their own
    // initialisation.
    static const std::map<BlockType, BlockInfo> blocks = makeBlocks();
    return blocks;
}

// Returns null for a type without an entry, so callers must test the result. The pointer refers to
// the table itself, not to a copy.
const BlockInfo* blockInfo(BlockType type) {
    const auto found = allBlocks().find(type);
    return found == allBlocks().end() ? nullptr : &found->second;
}
