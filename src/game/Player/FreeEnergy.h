// Energy that the player gets without paying: three times a day for watching a video, and once a week for a
// post about the game.
#pragma once

#include <string_view>

#include "game/Configs/Credits.h"
#include "zblibrary/economy/Product.h"

struct FreeEnergy {
    std::string_view product;    // name of the product that grants the energy
    std::string_view credit;     // wallet entry that counts the remaining uses
    std::string_view refillKey;  // name of the setting that stores when the current period started
    int maxTimes;                // uses per period
    int refillDays;              // length of the period; after it, all uses are available again

    const Product& reward() const;
    int amount() const;  // energy per use

    // Refills the uses if a new period has started. Returns the remaining uses.
    int updateTimesLeft() const;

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
