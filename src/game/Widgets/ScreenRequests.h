// Requests that widgets and popups send to the current screen. Requests with other data types are defined
// next to their senders.
#pragma once

#include <string_view>
#include <vector>

#include "platform/Geometry.h"
#include "zblibrary/core/ZBNotification.h"

enum class WorkshopTab { kEquip, kForge, kRelics, kUpgrades, kShop };

inline const Notification<> kDeactivateMultitouchNotification{"kDeactivateMultitouchNotification"};
inline const Notification<> kGoToWorldNotification{"kGoToWorldNotification"};
inline const Notification<> kGoToContinentNotification{"kGoToContinentNotification"};
inline const Notification<> kGoToDigSiteNotification{"kGoToDigSiteNotification"};
inline const Notification<WorkshopTab> kGoToWorkshopNotification{"kGoToWorkshopNotification"};
inline const Notification<> kGoToSettingsNotification{"kGoToSettingsNotification"};

inline const Notification<std::string_view> kNotificationShowInterstitialBanner{
    "kNotificationShowInterstitialBanner"};  // name of the screen in the ad configuration

// Opens the shop. The data is the credit to buy, such as kCreditCoins.
inline const Notification<std::string_view> kShowShopPopupNotification{"showShopPopup"};

// Sent when a dialogue opens, with the areas that the dialogue box and the portrait cover, and without areas
// when it closes.
inline const Notification<std::vector<Rect>> kDialogueAreaNotification{"kTalkNotification"};
