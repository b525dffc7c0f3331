// The five continents, in the order of the journey.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "zblibrary/core/ZBMath.h"

// Ismia, Gitsis, Kryos, Pyrrhia and Aesis, as the statistics know them.
inline constexpr std::string_view kContinents[] = {"kContinent1", "kContinent2", "kContinent3", "kContinent4",
                                                   "kContinent5"};

struct ContinentLevel {
    std::string_view label;  // what players call it
    std::string_view name;
    int initialDigsite;  // the others follow it; stone men aren't counted
    int totalDigSites;
    int totalRelics;
    int totalBluePrints;
    int balloonUnlockID;                   // the balloon's level that reaches it
    std::string_view lockedDescription{};  // of a locked continent; the picture of that balloon follows it
    bool locked = true;

    // How many of each come out of a revealed cell.
    std::vector<Weighted> energyChance{};
    std::vector<Weighted> coinChance{};
    std::vector<Weighted> heartChance{};
};

const std::vector<ContinentLevel>& continentLevels();
