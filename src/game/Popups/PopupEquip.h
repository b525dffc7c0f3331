// Shows a pick, a weapon or an armour. The player can choose to wear it.
#pragma once

#include "game/Player/DBInfoManager.h"
#include "game/Popups/InfoPopup.h"

class PopupEquip : public InfoPopup {
public:
    PopupEquip(ZBContentStack& stack, const Equip& equip);

    // For the tutorial: disables the back key, so that only the buttons close the popup.
    void ignoreBackKey() { isBackKeyIgnored_ = true; }
    const Node& equipButton() const { return equipButton_; }

private:
    void onBackKey() override;
    void wear();

    const Equip equip_;
    const Node& equipButton_;
    bool isBackKeyIgnored_ = false;
};

// Sent when the player has chosen to wear an item. The data is everything that the hero wears now.
inline const Notification<Player> kUpdatedCurrentEquipment{"updatedCurrentEquipment"};
