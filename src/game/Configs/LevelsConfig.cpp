#include "game/Configs/LevelsConfig.h"

#include <algorithm>

#include "game/Configs/Credits.h"

namespace {

constexpr int kDiamond = 0;

// The rewards for reaching levels 1 to 40: a number of coins, or `kDiamond` for one diamond.
constexpr int kRewards[] = {
    20,       20,       kDiamond, 30, kDiamond, 30, kDiamond, 30, kDiamond, 30,  //
    30,       kDiamond, 30,       30, kDiamond, 40, kDiamond, 40, kDiamond, 40,  //
    40,       40,       kDiamond, 40, 40,       50, kDiamond, 50, 50,       50,  //
    kDiamond, 50,       50,       50, kDiamond, 50, 50,       50, kDiamond, 50,  //
};

}  // namespace

ZBPlayerLevelManager::Params playerLevels() {
    return {
        .key = "GamePlayerLevelManagerSaveKey",
        .minLevel = 1,
        .initialExperienceToLevelUp = 15,
        .experienceProgression = tabledProgression({0, 15, 35, 60, 80, 90, 100, 110, 120, 130, 140, 150}),
    };
}

CreditEntry levelReward(int level) {
    const int coins = kRewards[std::clamp<int>(level, 1, std::size(kRewards)) - 1];
    if (coins == kDiamond) return {std::string(kCreditDiamonds), 1};
    return {std::string(kCreditCoins), double(coins)};
}
