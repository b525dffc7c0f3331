#include "game/Configs/Credits.h"
#include "game/Configs/SettingKeys.h"
#include "game/Configs/UpgradableConfig.h"
#include "game/Forge/BlueprintCompletedManager.h"
#include "game/Player/DBInfoManager.h"
#include "game/Player/EnergyManager.h"
#include "game/Player/ExperienceManager.h"
#include "game/Player/LifeManager.h"
#include "game/Player/ReviveManager.h"
#include "game/Player/Rewards.h"
#include "game/World/ContinentLevelsManager.h"
#include "game/World/GameManager.h"
#include "support/GameServicesTest.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/economy/ZBUpgradables.h"
#include "zblibrary/progress/ZBRealWorldClocks.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

using GameManagerTest = GameServicesTest;

TEST_F(GameManagerTest, ResetsTheGameButKeepsPurchases) {
    ZBCredits::setCredits(kCreditNoAds, 1);
    ZBCredits::setCredits(kCreditMaterialIron, 9);
    ZBProducts::buyProduct({.name = std::string(kUpgradableLife), .consumable = true});
    ZBProducts::buyProduct({.name = std::string(kUpgradableBalloon), .consumable = true});
    ZBSettings::write(kSettingGameFinished, true);
    ZBSettings::write(kSettingTutorialPhases[0], true);
    ZBTableToFile::write({{"kProductBluePrint7", ClockRecord{now, now}}}, ZBRealWorldClocks::kDefaultFile);
    DBInfoManager::setRelicCollected(1);
    ContinentLevelsManager::setLevel(2);
    ContinentLevelsManager::getLevel().savedInfos = {.currentDigSite = 7, .relicsRevealed = 3};
    GridConfiguration site = ContinentLevelsManager::getCurrentDigSite().getGridConfiguration();
    const Json untouched = toSaveData(site);
    site.blockStates[0][0] = {kBlock2TypeEmpty};
    ContinentLevelsManager::getCurrentDigSite().saveGridConfiguration(site);
    ExperienceManager::increaseExp(500);
    Rewards::recordPendingDrops({{kCollectibleTypeIron, 5}});
    ZBCredits::setCredits(kCreditCoins, 70);
    LifeManager::removeLife(1000);

    GameManager::reset();
    restart();

    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 70);
    EXPECT_EQ(ZBCredits::getCredits(kCreditNoAds), 1);
    EXPECT_EQ(ZBCredits::getCredits(kCreditMaterialIron), 0);
    EXPECT_EQ(EnergyManager::getEnergy(), 500);
    EXPECT_TRUE(ReviveManager::isHeroAlive());
    EXPECT_EQ(LifeManager::getLife(), 60) << "with the upgrade";
    EXPECT_EQ(ZBUpgradable(balloonUpgradable()).getLevel(), 1);
    EXPECT_EQ(ExperienceManager::getCurrentLevel(), 1);
    EXPECT_FALSE(ZBSettings::read<bool>(kSettingGameFinished));
    EXPECT_FALSE(ZBSettings::read<bool>(kSettingTutorialPhases[0]));
    EXPECT_FALSE(BlueprintCompletedManager::haveCompletedCrafts());
    EXPECT_FALSE(DBInfoManager::getRelicById(1)->collected);
    EXPECT_EQ(ContinentLevelsManager::getLevel().index, 1);
    EXPECT_EQ(ContinentLevelsManager::getLevelForIndex(2)->savedInfos.relicsRevealed, 0);
    EXPECT_EQ(toSaveData(DigSiteManager(2, 7).getGridConfiguration()), untouched);
}

TEST_F(GameManagerTest, ResetIsAtomicWhenTheProcessIsKilled) {
    ExperienceManager::increaseExp(500);
    DBInfoManager::setRelicCollected(1);
    const std::filesystem::path copies = documents.path() / "left";
    const auto subscription = ZBNotification::listen(kEnergyManagerNotification, [&](auto&) {
        if (!std::filesystem::create_directory(copies)) return;
        for (const auto& file : std::filesystem::directory_iterator(documents.path()))
            if (file.is_regular_file()) std::filesystem::copy(file, copies / file.path().filename());
    });
    GameManager::reset();
    EXPECT_FALSE(DBInfoManager::getRelicById(1)->collected);
    stopServices();
    Files::setFolder(Files::Folder::kDocuments, copies);
    startServices();
    EXPECT_GT(ExperienceManager::getCurrentLevel(), 1);
    EXPECT_TRUE(DBInfoManager::getRelicById(1)->collected);
}

TEST_F(GameManagerTest, ResetLeavesAtLeastTwoDiamonds) {
    for (const auto& [before, after] : {std::pair{0, 2}, {40, 40}}) {
        ZBCredits::setCredits(kCreditDiamonds, before);
        GameManager::reset();
        EXPECT_EQ(ZBCredits::getCredits(kCreditDiamonds), after);
    }
}

}  // namespace
