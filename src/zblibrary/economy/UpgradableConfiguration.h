// The levels of an upgradable and what they cost.
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Callback.h"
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

    // For all levels, in place of what each of them says.
    int maxLevel = 0;  // 0: as many as `levels` has
    Callback<Info(int level)> allInfo;
    Callback<std::optional<CreditList>(int level, std::string_view currency)> allChargeCredits;
};
