// What the maker of a build tells about its ads. Identifiers of each network come from the ads document.
#pragma once

#include <string>

#include "zblibrary/device/ZBStore.h"

struct ZBAdsConfig {
    // Of the ads document, one for each store; empty in a build without ads.
    std::string urlAndroid{};
    std::string urliOS{};
    std::string urlAmazon{};
    std::string urlMicrosoft{};

    std::string noAdsCredit{};             // while the player has any of it, he sees no ads
    bool disableDummyOnSimulator = false;  // no placeholders where there is no phone
    std::string placeholderUrl{};          // opened by whoever touches a placeholder
    int smaatoPublisherId = 0;             // the maker's account; 0: none
    std::string appstoreID{};              // of the game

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
