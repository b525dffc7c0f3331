// The types of pickups from destroyed blocks and revealed cells. Relics aren't included: they are in the
// database. The forge shows the materials in this order.
#pragma once

#include <string_view>

#include "game/Configs/Credits.h"

enum CollectibleType : int {
    kCollectibleTypeEnergy,
    kCollectibleTypeCoin,
    kCollectibleTypeHeart,
    kCollectibleTypeExp,
    kCollectibleTypeBluePrint,
    kCollectibleTypeCoal,
    kCollectibleTypeIron,
    kCollectibleTypeSilver,
    kCollectibleTypeGold,
    kCollectibleTypeDwarfium,
    kCollectibleTypeFiregem,
    kCollectibleTypeIcegem,
    kCollectibleTypeMythril,
    kCollectibleTypeHeavenStone,
    kCollectibleTypeBone,
    kCollectibleTypeLeather,
    kCollectibleTypeScale,
    kCollectibleTypeHorn,
    kCollectibleTypeTimeStone,
};

struct CollectibleInfo {
    CollectibleType type;
    std::string_view storedName;
    std::string_view imageName;  // a frame of Game2Sprite-sheet
    std::string_view credit{};   // only for materials: their name in the wallet
    std::string_view name{};     // only for materials: displayed name
};

inline constexpr CollectibleInfo kCollectibles[] = {
    {kCollectibleTypeEnergy, "kCollectibleTypeEnergy", "item_energy"},
    {kCollectibleTypeCoin, "kCollectibleTypeCoin", "item_coin"},
    {kCollectibleTypeHeart, "kCollectibleTypeHeart", "item_health"},
    {kCollectibleTypeExp, "kCollectibleTypeExp", "item_xp"},
    {kCollectibleTypeBluePrint, "kCollectibleTypeBluePrint", "item_blueprint"},
    {kCollectibleTypeCoal, "kCollectibleTypeCoal", "mat_coal", kCreditMaterialCoal, "Coal"},
    {kCollectibleTypeIron, "kCollectibleTypeIron", "mat_iron", kCreditMaterialIron, "Iron"},
    {kCollectibleTypeSilver, "kCollectibleTypeSilver", "mat_silver", kCreditMaterialSilver, "Silver"},
    {kCollectibleTypeGold, "kCollectibleTypeGold", "mat_gold", kCreditMaterialGold, "Gold"},
    {kCollectibleTypeDwarfium, "kCollectibleTypeDwarfium", "mat_dwarfium", kCreditMaterialDwarfium,
     "Dwarfium"},
    {kCollectibleTypeFiregem, "kCollectibleTypeFiregem", "mat_firegem", kCreditMaterialFireGem, "Fire Gem"},
    {kCollectibleTypeIcegem, "kCollectibleTypeIcegem", "mat_icegem", kCreditMaterialIceGem, "Ice Gem"},
    {kCollectibleTypeMythril, "kCollectibleTypeMythril", "mat_mythril", kCreditMaterialMythril, "Mythril"},
    {kCollectibleTypeHeavenStone, "kCollectibleTypeHeavenStone", "mat_heavenstone",
     kCreditMaterialHeavenstone, "Heaven Stone"},
    {kCollectibleTypeBone, "kCollectibleTypeBone", "mat_bone", kCreditMaterialBone, "Bone"},
    {kCollectibleTypeLeather, "kCollectibleTypeLeather", "mat_leather", kCreditMaterialLeather, "Leather"},
    {kCollectibleTypeScale, "kCollectibleTypeScale", "mat_scale", kCreditMaterialScale, "Scale"},
    {kCollectibleTypeHorn, "kCollectibleTypeHorn", "mat_horn", kCreditMaterialHorn, "Horn"},
    {kCollectibleTypeTimeStone, "kCollectibleTypeTimeStone", "mat_timestone", kCreditMaterialTimestone,
     "Time Stone"},
};

// The type is used as the index of its entry, so the entries must have the order of the enum.
static_assert([] {
    for (int type = 0; const CollectibleInfo& info : kCollectibles)
        if (info.type != type++) return false;
    return true;
}());

// The amounts that the player gets for one pickup.
inline constexpr int kEnergyForItem = 5;
inline constexpr int kLifeForItem = 1;
inline constexpr int kExperienceForItem = 1;
inline constexpr int kCoinForItem = 1;
