// The levels of an upgradable and what they cost.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "zblibrary/economy/Product.h"

// `Info` is the game's own record of a level: its texts and what it gives.
template <class Info>
struct UpgradableLevelConfiguration {
    // By currency key: the same level may be for sale in coins or in diamonds. An empty price is free.
    std::map<std::string, CreditList, std::less<>> chargeCredits;
    Info info;
};

template <class Info>
struct UpgradableConfiguration {
    std::string name;                                        // also that of its product
    std::vector<UpgradableLevelConfiguration<Info>> levels;  // from level 1 on, which every player has
    bool disableAnalytics = true;
};
