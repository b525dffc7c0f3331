// The four upgrades: the balloon, maximum health, maximum energy and the recovery of energy.
#pragma once

#include <string>
#include <string_view>

#include "zblibrary/economy/UpgradableConfiguration.h"

// Names of the upgrades. Saved data contains these names, so don't change them.
inline constexpr std::string_view kUpgradableBalloon = "kUpgradableBalloon";
inline constexpr std::string_view kUpgradableLife = "kUpgradableLife";
inline constexpr std::string_view kUpgradableEnergyAmount = "kUpgradableEnergyAmount";
inline constexpr std::string_view kUpgradableEnergyTime = "kUpgradableEnergyTime";

struct BalloonLevelInfo {
    std::string title;
    std::string imageName;    // frame of Balloon-sheet
    std::string description;  // needs line breaks, because the popup doesn't wrap this text
    int unlockedLevel = 1;    // number of the continent that this balloon unlocks
};

// These levels have no price. The player reaches a level by claiming a new balloon in the forge.
const UpgradableConfiguration<BalloonLevelInfo>& balloonUpgradable();

struct UpgradeLevelInfo {
    std::string title;
    std::string imageName;  // frame of Upgrades-sheet
    std::string description;
    int value = 0;  // depends on the upgrade: maximum health, maximum energy, or seconds per energy
};

// `name` is kUpgradableLife, kUpgradableEnergyAmount or kUpgradableEnergyTime. These upgrades cost diamonds.
const UpgradableConfiguration<UpgradeLevelInfo>& diamondUpgradable(std::string_view name);
