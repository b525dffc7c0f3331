#include "game/Popups/PopupEquip.h"

#include <fmt/format.h>

#include "game/Popups/EquipStyles.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace {
constexpr Size kEquipBox{155, 220};
constexpr double kTextWidth = 124;
}  // namespace

PopupEquip::PopupEquip(ZBContentStack& stack, const Equip& equip)
    : InfoPopup(stack, kEquipBox, equip.name),
      equip_(equip),
      equipButton_(panel.add<ButtonWidget>(
          {.style = EquipStyles::button::Blue, .label = "Equip", .position = {0, 84}, .onRelease = [this] {
               wear();
           }})) {
    Image& image = panel.add<Image>({.image = GeneralStylesheet::toolsImageSheet, .frame = equip.imageName});
    image.anchor = {0.5, 1};
    image.y = -30;
    addDivider(-24);
    addText(EquipStyles::text::Description, equip.description, 4, kTextWidth);
    addDivider(32);
    addText(EquipStyles::text::Title, fmt::format("Power: {}", equip.power), 43);
    addText(EquipStyles::text::Green, equip.specialEffect, 59);
    addCloseButton(5);
}

void PopupEquip::onBackKey() {
    if (!isBackKeyIgnored_) dismiss();
}

void PopupEquip::wear() {
    ZBAudio::playSound(kSFXButtonGeneric);
    DBInfoManager::savePlayerEquip(equip_);
    ZBNotification::announce(kUpdatedCurrentEquipment, DBInfoManager::getPlayer());
    finish();
}
