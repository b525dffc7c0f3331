// The app store for which this build is made.
#pragma once

#include <string>

enum class ZBStore { kGoogle, kApple, kAmazon, kMicrosoft };

// A text that differs between stores, such as a product id or a URL. Empty for stores that have none.
struct PerStoreString {
    std::string android{};
    std::string iOS{};
    std::string amazon{};
    std::string microsoft{};

    const std::string& of(ZBStore store) const {
        switch (store) {
            case ZBStore::kGoogle: return android;
            case ZBStore::kApple: return iOS;
            case ZBStore::kAmazon: return amazon;
            case ZBStore::kMicrosoft: break;
        }
        return microsoft;
    }
};
