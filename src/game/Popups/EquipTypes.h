// What each kind of equipment is called, and the frames that stand for it.
#pragma once

#include "game/Player/DBInfoManager.h"

struct EquipTypeInfo {
    Equip::Type type;
    const char* name;
    const char* foundTitle;  // over its blueprint
    const char* icon;        // on its blueprint
    const char* smallIcon;   // in the forge
    const char* shelfIcon;   // at its shelf
};

inline constexpr EquipTypeInfo kEquipTypes[]{
    {Equip::Type::kPick, "Pick", "NEW PICKAXE", "icon_pick", "icon_pick_small", "label_pick"},
    {Equip::Type::kWeapon, "Weapon", "NEW WEAPON", "icon_weapon", "icon_weapon_small", "label_att"},
    {Equip::Type::kArmor, "Armor", "NEW ARMOR", "icon_armor", "icon_armor_small", "label_def"},
};

inline const EquipTypeInfo& typeInfoOf(const Equip& equip) {
    return kEquipTypes[static_cast<int>(equip.type)];
}
