// Settings for ads. They are fixed in each build. Most identifiers for the ad networks are in the ads
// document instead, which is downloaded; see AdsDocument.h.
#pragma once

#include <string>

#include "zblibrary/device/ZBStore.h"

struct ZBAdsConfig {
    // URL of the ads document for each store; empty: no ads.
    std::string urlAndroid{};
    std::string urliOS{};
    std::string urlAmazon{};
    std::string urlMicrosoft{};

    std::string noAdsCredit{};  // credit in the wallet that turns off banners and interstitials
    // If true, `AdsDocument::debug` shows placeholders only on Android and iOS. Other devices then show no
    // ads.
    bool disableDummyOnSimulator = false;
    std::string placeholderUrl{};  // opened when the player taps a placeholder
    int smaatoPublisherId = 0;     // account of the game's maker at this ad network; 0: none
    std::string appstoreID{};      // identifier of the game in Apple's store

    const std::string& urlFor(ZBStore store) const {
        switch (store) {
            case ZBStore::kGoogle: return urlAndroid;
            case ZBStore::kApple: return urliOS;
            case ZBStore::kAmazon: return urlAmazon;
            case ZBStore::kMicrosoft: break;
        }
        return urlMicrosoft;
    }
};
