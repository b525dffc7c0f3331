// Shows a pick, a weapon or an armour, and lets the player wear it.
#pragma once

#include "game/Player/DBInfoManager.h"
#include "game/Popups/InfoPopup.h"

class PopupEquip : public InfoPopup {
public:
    PopupEquip(ZBContentStack& stack, const Equip& equip);

    // The popup can then only be left through its buttons.
    void ignoreBackKey() { isBackKeyIgnored_ = true; }
    const Node& equipButton() const { return equipButton_; }

private:
    void onBackKey() override;
    void wear();

    const Equip equip_;
    const Node& equipButton_;
    bool isBackKeyIgnored_ = false;
};

// What the hero wears now.
inline const Notification<Player> kUpdatedCurrentEquipment{"updatedCurrentEquipment"};
