// The four things that the player improves level by level.
#pragma once

#include <string>
#include <string_view>

#include "zblibrary/economy/UpgradableConfiguration.h"

// As the players' files keep them.
inline constexpr std::string_view kUpgradableBalloon = "kUpgradableBalloon";
inline constexpr std::string_view kUpgradableLife = "kUpgradableLife";
inline constexpr std::string_view kUpgradableEnergyAmount = "kUpgradableEnergyAmount";
inline constexpr std::string_view kUpgradableEnergyTime = "kUpgradableEnergyTime";

struct BalloonLevelInfo {
    std::string title;
    std::string imageName;    // a frame of the balloons' sheet
    std::string description;  // with its own line breaks
    int unlockedLevel = 1;    // the continent that it can reach, from 1
};

// Costs nothing: the forge gives the next level when a balloon is claimed. Its currency key is
// "kChargeCredits".
const UpgradableConfiguration<BalloonLevelInfo>& balloonUpgradable();

struct UpgradeLevelInfo {
    std::string title;
    std::string imageName;  // a frame of Upgrades-sheet
    std::string description;
    int value = 0;  // health, energy, or seconds for one energy
};

// For kUpgradableLife, kUpgradableEnergyAmount and kUpgradableEnergyTime; sold for diamonds.
const UpgradableConfiguration<UpgradeLevelInfo>& diamondUpgradable(std::string_view name);
