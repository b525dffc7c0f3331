// Notifications between the parts of the workshop, and for the tutorial.
#pragma once

#include <variant>

#include "game/Forge/Forge.h"

class EquipCell;
class ListCellForge;
class TabEquip;
class TabForge;

// Asks the workshop to show one of these items in a popup.
using PopupItem = std::variant<Equip, Relic, BalloonLevelInfo>;
inline const Notification<PopupItem> kShowPopupNotification{"showPopup"};

// Asks the workshop to update the alert icons of its tabs, for example after the player has claimed an item.
inline const Notification<> kUpdateAlertIcons{"kUpdateAlertIcons"};

// Sent when a tab has been built, before it is shown.
inline const Notification<TabEquip*> kWorkshopEquipTabCreatedNotification{
    "workshopEquipTabCreatedNotification"};
inline const Notification<TabForge*> kWorkshopForgeTabCreatedNotification{
    "workshopForgeTabCreatedNotification"};

// Sent when the player has opened the popup of an item.
inline const Notification<EquipCell*> kEquipViewNotification{"equipViewNotification"};
// Sent when the player has started to forge an item.
inline const Notification<ListCellForge*> kCraftButtonNotification{"kCraftButtonNotification"};
// Sent when the player has paid to finish an item at once.
inline const Notification<ListCellForge*> kHurryButtonNotification{"kHurryButtonNotification"};

// Sent when the player claims a crafted item. If a listener returns true, no popup shows the item.
inline const Question<bool, ListCellForge*> kClaimButtonNotification{{"kClaimButtonNotification"}};
