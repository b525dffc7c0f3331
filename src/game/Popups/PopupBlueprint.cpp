#include "game/Popups/PopupBlueprint.h"

#include <stdexcept>

#include "game/Popups/EquipTypes.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "game/Widgets/ScreenRequests.h"

namespace {

constexpr Size kBlueprintBox{150, 180};

struct Title {
    const char* image;
    const char* text;
};

Title titleOf(const Blueprint& blueprint) {
    if (blueprint.craftType == Blueprint::CraftType::kBalloon) return {"icon_balloon", "NEW VEHICLE"};
    if (blueprint.craftType == Blueprint::CraftType::kRescueMachine) return {"icon_rescue", "RESCUE MACHINE"};
    const auto equip = DBInfoManager::getEquipById(blueprint.equipId);
    if (!equip) return {"icon_weapon", "NEW ITEM"};
    const EquipTypeInfo& typeInfo = typeInfoOf(*equip);
    return {typeInfo.icon, typeInfo.foundTitle};
}

}  // namespace

PopupBlueprint::PopupBlueprint(ZBContentStack& stack, int blueprintId)
    : BoxPopup(stack, {.style = GeneralStylesheet::popup::Square, .size = kBlueprintBox}),
      blueprintId_(blueprintId) {
    const auto blueprint = DBInfoManager::getBlueprintById(blueprintId);
    if (!blueprint) throw std::invalid_argument("PopupBlueprint: unknown blueprint");
    const Title title = titleOf(*blueprint);
    const auto addImage = [this](const char* frame, double centerY) -> Image& {
        Image& image = panel.add<Image>({.image = Sheets::blueprintImageSheet, .frame = frame});
        image.y = centerY;
        return image;
    };

    addText(GeneralStylesheet::text::PopupDescription, "You've found a\nblueprint for a", -62, 140);
    addImage(title.image, -12).scaleTo(0.69);
    addImage("new_item_holder", 21);
    panel.add<StyledText>({.style = GeneralStylesheet::text::BlueprintTypeText,
                           .label = title.text,
                           .position = {0, 20},
                           .maxWidth = 106});
    addImage("cont_info_holder", 46);
    addText(GeneralStylesheet::text::BlueprintItemNameText, DBInfoManager::getBlueprintItemName(*blueprint),
            46);
    addImage("popup_anvil", 87);
    button_ = &panel.add<ButtonWidget>({.style = GeneralStylesheet::button::Green,
                                        .label = "Craft",
                                        .position = {0, 92},
                                        .onRelease = [this] { isCraftOffered_ ? craft() : dismiss(); }});
    button_->scaleTo(0.9);
    addCloseButton();
    ZBNotification::announce(kBlueprintPopupCreatedNotification, this);
}

void PopupBlueprint::changeCraftButton() {
    isCraftOffered_ = false;
    button_->setLabel("OK");
}

void PopupBlueprint::dismiss() {
    BoxPopup::dismiss();
    ZBNotification::announce(kBlueprintCollectedNotification, blueprintId_);
}

void PopupBlueprint::craft() {
    ZBAudio::playSound(kSFXButtonOut);
    finish([] { ZBNotification::announce(kGoToWorkshopNotification, WorkshopTab::kForge); });
}
