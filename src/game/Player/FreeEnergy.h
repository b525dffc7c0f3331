// Energy that costs the player nothing but a moment: for a video, three times a day, and for telling others
// of the game, once a week.
#pragma once

#include <string_view>

#include "game/Configs/Credits.h"
#include "zblibrary/economy/Product.h"

struct FreeEnergy {
    std::string_view product;    // what he earns, and pays with one of his times
    std::string_view credit;     // counts how many times are left
    std::string_view refillKey;  // the setting that knows since when
    int maxTimes;                // at most
    int refillDays;              // after which all of them are back

    const Product& reward() const;
    int amount() const;  // of energy, each time

    // Gives him first what has come back by now.
    int timesLeft() const;

    static void start();
    static void stop();
};

inline constexpr FreeEnergy kEnergyForVideo{.product = "kProductIncentivizedOfferEnergyPack",
                                            .credit = kVideoOfferManagerCredit,
                                            .refillKey = "kVideoOfferManagerTrials",
                                            .maxTimes = 3,
                                            .refillDays = 1};
inline constexpr FreeEnergy kEnergyForShare{.product = "kProductFacebookShareEnergyPack",
                                            .credit = kFacebookShareManagerCredit,
                                            .refillKey = "kFacebookShareManagerTrials",
                                            .maxTimes = 1,
                                            .refillDays = 7};
