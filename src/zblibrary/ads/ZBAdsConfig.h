// Settings for ads. They are fixed in each build. Most identifiers for the ad networks are in the ads
// document instead, which is downloaded; see AdsDocument.h.
#pragma once

#include <string>

#include "zblibrary/device/ZBStore.h"

struct ZBAdsConfig {
    // For each store, the URL of the ads document, a JSON file that lists the ad networks; empty: no ads.
    std::string urlAndroid{};
    std::string urliOS{};
    std::string urlAmazon{};
    std::string urlMicrosoft{};

    // Name of the wallet entry (ZBCredits.h) that marks players who have paid to see no ads.
    std::string noAdsCredit{};
    // In debug builds, the ads document can replace the ads with placeholders (`AdsDocument::debug`). If this
    // field is true, only Android and iOS show the placeholders, and other devices show no ads.
    bool disableDummyOnSimulator = false;
    std::string placeholderUrl{};  // opened by a tap on the placeholder of a banner or interstitial
    // Account of the game's maker at this ad network. 0: use the one in the ads document.
    int smaatoPublisherId = 0;
    std::string appstoreID{};  // identifier of the game in Apple's store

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
