// What anything on the screen may ask of the screen that shows it. Requests that tell of more than these
// types belong to their posters.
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
    "kNotificationShowInterstitialBanner"};  // the screen's key in the ads' configuration

inline const Notification<std::string_view> kShowShopPopupNotification{"showShopPopup"};  // the credit to buy

// Somebody talks, and these parts of the screen are for the box and whoever stands behind it; none: it has
// gone.
inline const Notification<std::vector<Rect>> kDialogueAreaNotification{"kTalkNotification"};
