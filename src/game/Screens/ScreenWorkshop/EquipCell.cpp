#include "game/Screens/ScreenWorkshop/EquipCell.h"

#include "game/Popups/EquipStyles.h"
#include "game/Screens/ScreenWorkshop/Tappable.h"
#include "game/Screens/ScreenWorkshop/WorkshopNotifications.h"

EquipCell::EquipCell(const Equip& equip) : equip_(equip) {
    if (equip.locked) {
        add<Image>({.image = EquipStyles::imageSheet, .frame = "slot_equip_empty"});
        return;
    }
    slot_ = &add<StateImage<bool>>(
        {.image = EquipStyles::imageSheet, .states = {{false, "slot_equip"}, {true, "slot_equip_sel"}}});
    add<Image>({.image = GeneralStylesheet::toolsImageSheet, .frame = equip.imageName});
    makeTappable(*this, [this] { showEquipPopup(); });
}

void EquipCell::updateEquippedMark(const Player& player) {
    if (!slot_) return;
    slot_->setImageState(player.pick.id == equip_.id || player.weapon.id == equip_.id ||
                         player.armor.id == equip_.id);
}

void EquipCell::showEquipPopup() {
    ZBNotification::announce(kShowPopupNotification, equip_);
    ZBNotification::announce(kEquipViewNotification, this);
}
