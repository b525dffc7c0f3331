// What the parts of the workshop tell each other, and the tutorial.
#pragma once

#include <variant>

#include "game/Forge/Forge.h"

class EquipCell;
class ListCellForge;
class TabEquip;
class TabForge;

// Asks the workshop to show one of these in a popup.
using PopupItem = std::variant<Equip, Relic, BalloonLevelInfo>;
inline const Notification<PopupItem> kShowPopupNotification{"showPopup"};

// Something has become, or is no longer, waiting to be claimed.
inline const Notification<> kUpdateAlertIcons{"kUpdateAlertIcons"};

// Built, but not shown yet.
inline const Notification<TabEquip*> kWorkshopEquipTabCreatedNotification{
    "workshopEquipTabCreatedNotification"};
inline const Notification<TabForge*> kWorkshopForgeTabCreatedNotification{
    "workshopForgeTabCreatedNotification"};

inline const Notification<EquipCell*> kEquipViewNotification{"equipViewNotification"};  // its popup is open
inline const Notification<ListCellForge*> kCraftButtonNotification{"kCraftButtonNotification"};
inline const Notification<ListCellForge*> kHurryButtonNotification{"kHurryButtonNotification"};

// Does the listener show the player what he has made? Else a popup does.
inline const Question<bool, ListCellForge*> kClaimButtonNotification{{"kClaimButtonNotification"}};
