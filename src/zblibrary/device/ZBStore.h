// The app store for which this build is made.
#pragma once

#include <string>

enum class ZBStore { kGoogle, kApple, kAmazon, kMicrosoft };

// A text that differs between stores, such as an id, a key or a URL. It is empty for stores without one.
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
