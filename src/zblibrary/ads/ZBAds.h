// Ads as the maker's server orders them; without its document there are none.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "zblibrary/ads/BannerNetwork.h"

struct ZBAdsConfig {
    std::string url{};          // of the document; empty in a build without ads
    std::string noAdsCredit{};  // while the player has any of it, he sees no ads
};

namespace ZBAds {

// A document in the resources that shows placeholders, in place of the server's while this setting is true.
inline constexpr auto kDummyAdsSetting = "kZBDummyAds";
inline constexpr auto kDummyAdsDocument = "DefaultTagsData/DummyAds.json";

void start(const ZBAdsConfig& config);
void stop();

// Until it is hidden, the program is suspended or another ad covers it.
void showBannerIfNoCredits(const BannerPlace& place);
void hideBanner();

// For a screen by its key in the document. Nothing may come of it.
void showInterstitialIfNoCredits(std::string_view screen);

// Whoever asks for an ad calls this when it is left: one that comes too late stays away.
void ignorePendingInterstitial();

// A video for a reward. `onClose` hears whether it was watched to its end.
bool hasIncentivizedOfferAvailable();
void showIncentivizedOffer(std::function<void(bool)> onClose, bool showCloseButton = true);

}  // namespace ZBAds
