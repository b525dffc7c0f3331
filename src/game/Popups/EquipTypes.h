#pragma once

#include "game/Player/DBInfoManager.h"

struct EquipTypeInfo {
    Equip::Type type;
    const char* name;
    const char* foundTitle;  // title in the popup of a found blueprint
    const char* icon;        // image in the popup of a found blueprint
    const char* smallIcon;   // image in the forge
    const char* shelfIcon;   // image in the equip tab
};

inline constexpr EquipTypeInfo kEquipTypes[]{
    {Equip::Type::kPick, "Pick", "NEW PICKAXE", "icon_pick", "icon_pick_small", "label_pick"},
    {Equip::Type::kWeapon, "Weapon", "NEW WEAPON", "icon_weapon", "icon_weapon_small", "label_att"},
    {Equip::Type::kArmor, "Armor", "NEW ARMOR", "icon_armor", "icon_armor_small", "label_def"},
};

inline const EquipTypeInfo& typeInfoOf(const Equip& equip) {
    return kEquipTypes[static_cast<int>(equip.type)];
}
