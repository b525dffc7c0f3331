// Shows ads. A JSON file on the game maker's server, the ads document, lists the ad networks and how often
// each screen shows ads; see AdsDocument.h. Without this document, there are no ads.
#pragma once

#include <string_view>

#include "platform/Callback.h"
#include "platform/Geometry.h"
#include "zblibrary/ads/ZBAdsConfig.h"
#include "zblibrary/core/AdNotifications.h"

namespace ZBAds {

// If this setting is true when the game starts, placeholders are shown instead of ads.
inline constexpr auto kDummyAdsSetting = "kZBDummyAds";
// With `kDummyAdsSetting`, this file in the resources replaces the ads document from the server. If the file
// is missing, all screens show placeholders.
inline constexpr auto kDummyAdsDocument = "DefaultTagsData/DummyAds.json";

void start(const ZBAdsConfig& config, ZBStore store = ZBStore::kMicrosoft);
void stop();

bool hasNoAdsCredits();  // whether the player has paid to see no ads

// The banner disappears when `hideBanner` is called, an interstitial is requested, the player pays to see no
// ads, or the game is suspended.
void showBanner();
// Does nothing if the player has already paid to see no ads.
void showBannerIfNoCredits();
void hideBanner();

// Sets the position of the banner's anchor point on the screen, in content units. If a banner is visible, a
// new banner at the new position replaces it.
void setBannerPosition(Point position);
void setBannerAnchorPoint(Point anchor);  // applies to the next banner

inline constexpr Point topLeft{0, 0}, topCenter{0.5, 0}, topRight{1, 0};
inline constexpr Point centerLeft{0, 0.5}, center{0.5, 0.5}, centerRight{1, 0.5};
inline constexpr Point bottomLeft{0, 1}, bottomCenter{0.5, 1}, bottomRight{1, 1};

// Requests a full-screen ad. `screen` is the name of a screen in the ads document. Returns true if an ad is
// shown, or if it is being prepared and may be shown later.
//
// The game isn't paused automatically while the ad is visible. To pause it:
//
//     pause_ = ZBNotification::listen(kZBWillBlockUI, [this] { pause(); });
//     resume_ = ZBNotification::listen(kZBInterstitialClosedEvent, [this] { resume(); });
//
// A rewarded video may also send kZBWillBlockUI, but never kZBInterstitialClosedEvent. So resume the game in
// `onClose` of `showIncentivizedOffer`, too.
bool showInterstitial(std::string_view screen);
// Like `showInterstitial`, but does nothing and returns false if the player has paid to see no ads.
bool showInterstitialIfNoCredits(std::string_view screen);

bool hasInterstitialReadyForScreen(std::string_view screen);

// Call this when the player leaves a screen that has requested an ad. If the ad isn't ready yet, it won't be
// shown.
void ignorePendingInterstitial();

bool hasIncentivizedOfferAvailable();
// Shows a rewarded video, then calls `onClose` with true if the player has watched it to the end. If no video
// is available, `onClose` isn't called.
void showIncentivizedOffer(Callback<void(bool)> onClose, bool showCloseButton = true);

bool hasMoreGamesNetwork();
// Shows an ad network's page with other games. When the page is closed, `kMoreGamesClosedNotification` is
// sent.
void showMoreGames();

}  // namespace ZBAds
