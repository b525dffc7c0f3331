// Notifications to the current screen, for example to open the shop or another screen.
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

// Requests an interstitial (an ad that fills the screen). The data is the name of the screen in the ads
// document (AdsDocument.h).
inline const Notification<std::string_view> kNotificationShowInterstitialBanner{
    "kNotificationShowInterstitialBanner"};

// Opens the shop. The data is the credit to buy, such as kCreditCoins.
inline const Notification<std::string_view> kShowShopPopupNotification{"showShopPopup"};

// Sent when a dialogue opens, with the areas of the dialogue box and the hero's portrait. The HUD hides its
// buttons there. Sent with an empty list when the dialogue closes.
inline const Notification<std::vector<Rect>> kDialogueAreaNotification{"kTalkNotification"};
