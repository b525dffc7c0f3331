// The five continents, in the order in which the player reaches them.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "zblibrary/core/ZBMath.h"

// Internal names, also used in analytics. The player sees Ismia, Gitsis, Kryos, Pyrrhia and Aesis.
inline constexpr std::string_view kContinents[] = {"kContinent1", "kContinent2", "kContinent3", "kContinent4",
                                                   "kContinent5"};

struct ContinentLevel {
    std::string_view label;  // displayed name, such as "Ismia"
    std::string_view name;   // one of `kContinents`
    int initialDigsite;      // number of the first dig site, such as 5; the next sites are 6, 7 and so on
    int totalDigSites;       // without the stone men, which are statues that only talk to the player
    int totalRelics;
    int totalBluePrints;
    int balloonUnlockID;                   // balloon level that the player needs to travel there
    std::string_view lockedDescription{};  // shown while locked, above the image of the required balloon
    bool locked = true;

    // The possible amounts of each pickup in a revealed cell, with their probabilities in percent.
    std::vector<Weighted> energyChance{};
    std::vector<Weighted> coinChance{};
    std::vector<Weighted> heartChance{};
};

const std::vector<ContinentLevel>& continentLevels();
