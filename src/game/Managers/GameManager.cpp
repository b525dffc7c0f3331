#include "game/Managers/GameManager.h"

#include <algorithm>

#include "game/Configs/CreditsConfig.h"
#include "game/Configs/UpgradableConfig.h"
#include "game/Constants.h"
#include "game/Managers/ContinentLevelsManager.h"
#include "game/Managers/EnergyManager.h"
#include "game/Managers/ExperienceManager.h"
#include "game/Managers/LifeManager.h"
#include "game/Managers/ReviveManager.h"
#include "zblibrary/economy/ZBRealWorldClocks.h"
#include "zblibrary/economy/ZBUpgradables.h"
#include "zblibrary/stores/ZBDB.h"
#include "zblibrary/stores/ZBSettings.h"
#include "zblibrary/stores/ZBTableToFile.h"

namespace GameManager {

namespace {

constexpr std::string_view kSettingResetBegan = "kGameResetBegan";

void resetCredits() {
    for (const auto& [credit, amount] : startingCredits()) {
        if (credit == kCreditCoins || credit == kCreditNoAds || credit == kCreditLife) continue;
        const bool isKept = credit == kCreditDiamonds;
        ZBCredits::setCredits(credit, isKept ? std::max(amount, ZBCredits::getCredits(credit)) : amount);
    }
}

void resetSettings() {
    for (const std::string_view key :
         {kSettingLowEnergyAlertShown, kSettingGameFinished, kSettingNewLevelUnlocked, kSettingTutorialState})
        ZBSettings::remove(key);
    for (const std::string_view phase : kSettingTutorialPhases) ZBSettings::remove(phase);
}

}  // namespace

void start() {
    if (ZBSettings::read<bool>(kSettingResetBegan)) reset();
}

void reset() {
    // The database can't be replaced in one step with everything else.
    ZBSettings::write(kSettingResetBegan, true);
    ZBDB::copyDefaultDB();
    {
        const SavedTogether newGame;
        ZBSettings::remove(kSettingResetBegan);
        ContinentLevelsManager::reset();
        ExperienceManager::reset();
        ZBUpgradable(balloonUpgradable()).resetLevel();
        ZBTableToFile::write(Json::object(), ZBRealWorldClocks::kDefaultFile);
        resetSettings();
        resetCredits();
        ReviveManager::heroRevived(false);
        LifeManager::restoreFullLife();
        EnergyManager::checkEnergy();
    }
    ZBNotification::notify(kGameDataResetedNotification);
}

}  // namespace GameManager
