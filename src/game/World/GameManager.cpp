#include "game/World/GameManager.h"

#include <algorithm>

#include "game/Configs/Credits.h"
#include "game/Configs/CreditsConfig.h"
#include "game/Configs/SettingKeys.h"
#include "game/Configs/UpgradableConfig.h"
#include "game/Player/EnergyManager.h"
#include "game/Player/ExperienceManager.h"
#include "game/Player/LifeManager.h"
#include "game/Player/ReviveManager.h"
#include "game/Player/Rewards.h"
#include "game/World/ContinentLevelsManager.h"
#include "zblibrary/economy/ZBUpgradables.h"
#include "zblibrary/progress/ZBRealWorldClocks.h"
#include "zblibrary/storage/ZBDB.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace GameManager {

namespace {

void resetCredits() {
    for (const auto& [credit, amount] : startingCredits()) {
        if (credit == kCreditCoins || credit == kCreditNoAds || credit == kCreditLife) continue;
        const bool isKept = credit == kCreditDiamonds;
        ZBCredits::setCredits(credit, isKept ? std::max(amount, ZBCredits::getCredits(credit)) : amount);
    }
}

void resetSettings() {
    for (const std::string_view key :
         {kSettingLowLifeAlertShown, kSettingGameFinished, kSettingNewLevelUnlocked, kSettingTutorialState})
        ZBSettings::remove(key);
    for (const std::string_view phase : kSettingTutorialPhases) ZBSettings::remove(phase);
}

}  // namespace

void reset() {
    {
        const AtomicSave atomicSave;
        Rewards::payPendingDrops();  // otherwise, the new game would get the old drops
        ZBDB::copyDefaultDB();
        ContinentLevelsManager::reset();
        ExperienceManager::reset();
        ZBUpgradable(balloonUpgradable()).resetLevel();
        ZBTableToFile::remove(ZBRealWorldClocks::kDefaultFile);
        resetSettings();
        resetCredits();
        ReviveManager::heroRevived(false);
        LifeManager::restoreFullLife();
        EnergyManager::checkEnergy();
    }
    ZBNotification::announce(kGameDataResetedNotification);
}

}  // namespace GameManager
