// The equipment tab: picks, weapons and armours on three shelves, and the power of what the hero wears.
#pragma once

#include <vector>

#include "game/Popups/EquipTypes.h"
#include "game/Screens/ScreenWorkshop/EquipCell.h"
#include "game/Screens/ScreenWorkshop/TabBox.h"
#include "zblibrary/scroll/ScrollList.h"
#include "zblibrary/widgets/UpdatableText.h"

class TabEquip : public TabBox {
public:
    TabEquip();

    EquipCell& equipCell(int index) { return *cells_.at(static_cast<size_t>(index)); }

private:
    void onStart() override;
    void addShelf(const std::vector<Equip>& equips, const EquipTypeInfo& typeInfo, double centerY);
    void addStats();
    void show(const Player& player, double time);

    std::vector<EquipCell*> cells_;  // picks, then weapons, then armours
    std::vector<ScrollList*> shelves_;
    UpdatableText* pickText_;
    UpdatableText* attackText_;
    UpdatableText* defenseText_;
};
