// Ads as the maker's server orders them; without its document there are none.
#pragma once

#include <string_view>

#include "platform/Callback.h"
#include "platform/Geometry.h"
#include "zblibrary/ads/ZBAdsConfig.h"
#include "zblibrary/core/AdNotifications.h"

namespace ZBAds {

// While this setting is true, placeholders are shown: as a document in the resources says in place of the
// server's, or without one on every screen that asks. A game of its own has the document in its assets.
inline constexpr auto kDummyAdsSetting = "kZBDummyAds";
inline constexpr auto kDummyAdsDocument = "DefaultTagsData/DummyAds.json";

void start(const ZBAdsConfig& config, ZBStore store = ZBStore::kMicrosoft);
void stop();

bool hasNoAdsCredits();  // whether the player has paid to see no ads

// Until it is hidden, the program is suspended or an interstitial is asked for; a video only covers it. The
// first asks no credits.
void showBanner();
void showBannerIfNoCredits();
void hideBanner();

// Which point of the screen the banner's anchor lies at. A banner that is shown moves there, as a new one.
void setBannerPosition(Point position);
void setBannerAnchorPoint(Point anchor);  // from the next banner on

inline constexpr Point topLeft{0, 0}, topCenter{0.5, 0}, topRight{1, 0};
inline constexpr Point centerLeft{0, 0.5}, center{0.5, 0.5}, centerRight{1, 0.5};
inline constexpr Point bottomLeft{0, 1}, bottomCenter{0.5, 1}, bottomRight{1, 1};

// For a screen by its key in the document. True when an ad is shown or will be as soon as it is ready. The
// first asks no credits. The game goes on beneath an ad, unless it rests by itself:
//
//     rest_ = ZBNotification::listen(kZBWillBlockUI, [this] { pause(); });
//     goOn_ = ZBNotification::listen(kZBInterstitialClosedEvent, [this] { resume(); });
bool showInterstitial(std::string_view screen);
bool showInterstitialIfNoCredits(std::string_view screen);
bool hasInterstitialReadyForScreen(std::string_view screen);

// For a screen that has asked and is left now: an ad that comes too late stays away.
void ignorePendingInterstitial();

// A video for a reward. `onClose` hears, once at most, whether it was watched to its end.
bool hasIncentivizedOfferAvailable();
void showIncentivizedOffer(Callback<void(bool)> onClose, bool showCloseButton = true);

// A network's page with other games; see ZBAdsMoreGames.h for its end.
bool hasMoreGamesNetwork();
void showMoreGames();

}  // namespace ZBAds
