// The levels of an upgrade that the player buys step by step, and their prices; see ZBUpgradables.h.
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Callback.h"
#include "zblibrary/economy/Product.h"

// `Info` is a struct of the game that describes a level, for example its texts and effects.
template <class Info>
struct UpgradableLevelConfiguration {
    // Prices by currency, such as "coins" and "diamonds". The player pays with one of the currencies. If a
    // price is empty, the level is free.
    std::map<std::string, CreditList, std::less<>> chargeCredits;
    Info info;
};

template <class Info>
struct UpgradableConfiguration {
    std::string name;                                        // ZBProducts saves the purchases under this name
    std::vector<UpgradableLevelConfiguration<Info>> levels;  // starts with level 1, which every player has
    bool disableAnalytics = true;

    int maxLevel = 0;  // default: the size of `levels`
    // Optional functions that return the values of a level. They replace the values in `levels`.
    Callback<Info(int level)> allInfo;
    Callback<std::optional<CreditList>(int level, std::string_view currency)> allChargeCredits;
};
