// The store that a build is made for.
#pragma once

#include <string>

enum class ZBStore { kGoogle, kApple, kAmazon, kMicrosoft };

// What differs from store to store: identifiers, keys, addresses. Whatever a build has not is empty.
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
