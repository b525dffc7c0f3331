// A pick, weapon or armour on its shelf.
#pragma once

#include "game/Player/DBInfoManager.h"
#include "platform/Node.h"
#include "zblibrary/widgets/StateImage.h"

class EquipCell : public Group {
public:
    explicit EquipCell(const Equip& equip);

    void updateEquippedMark(const Player& player);
    void showEquipPopup();

    Rect box() const override { return {-30, -30, 60, 60}; }

private:
    const Equip equip_;
    StateImage<bool>* slot_ = nullptr;  // state true: the hero wears the item; null: the item is locked
};
