#include "game/Configs/SettingKeys.h"
#include "game/Player/DBInfoManager.h"
#include "game/Player/EnergyManager.h"
#include "game/Player/LifeManager.h"
#include "game/World/ContinentLevelsManager.h"
#include "game/World/DigVisit.h"
#include "support/GameServicesTest.h"
#include "support/TestSite.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

using Phase = Game2NotificationInfo::Phase;

// Tests in a small cave where all objects are next to open cells.
class DigVisitTest : public GameServicesTest {
protected:
    DigVisitTest() {
        GridConfiguration cave = newTestSite(site, kBlock2TypeWallMine,
                                             {{kBlock2TypeDirt, kBlock2TypeEmpty, kBlock2TypeBluePrint},
                                              {kBlock2TypeWallMine, kBlock2TypeEmpty, kBlock2TypeChest},
                                              {kBlock2TypeWallMine, kBlock2TypeEmpty, kBlock2TypeEmpty},
                                              {kBlock2TypeEnemy1, kBlock2TypeEmpty, kBlock2TypeEnemy8}});
        using enum CollectionObject::Type;
        cave.collectionObjects = {
            {kRelic, kRelicCell, "3"}, {kBlueprint, kBlueprintCell, "7"}, {kChest, kChestCell, "potion"}};
        cave.specialCollectibles = {.totalRelics = 1, .totalBluePrints = 1};
        site.saveGridConfiguration(cave);
    }

    static constexpr CellCoord kRelicCell{1, 1}, kBlueprintCell{3, 1}, kChestCell{3, 2}, kWall{1, 2},
        kDragon{3, 4}, kBat{1, 4};
    const DigSiteManager site{1, 1};
    Random random{5};
    std::vector<Phase> phases;
    Subscription listening = ZBNotification::listen(
        kGame2Notification, [this](const Game2NotificationInfo& info) { phases.push_back(info.phase); });
};

TEST_F(DigVisitTest, OnlyHitsCostEnergyAndMoreIsOfferedWhenItRunsOut) {
    ZBSettings::write(kSettingEnergyForAction, 1);
    ZBCredits::setCredits(kCreditEnergy, 1);
    int offers = 0;
    const Subscription offered = ZBNotification::listen(kEnergyOfferNotification, [&] { ++offers; });
    DigVisit visit(site, random);
    EXPECT_FALSE(visit.performAction(kWall));
    EXPECT_EQ(EnergyManager::getEnergy(), 1);
    EXPECT_TRUE(visit.performAction(kRelicCell));
    EXPECT_EQ(EnergyManager::getEnergy(), 0);
    EXPECT_FALSE(visit.performAction(kChestCell));
    EXPECT_EQ(offers, 1);
    ZBSettings::write(kSettingEnergyForAction, 0);
    EXPECT_TRUE(visit.performAction(kChestCell));
}

TEST_F(DigVisitTest, FoundObjectsAreSavedAtOnce) {
    {
        DigVisit visit(site, random);
        for (CellCoord cell : {kRelicCell, kBlueprintCell, kChestCell}) visit.performAction(cell);
    }
    EXPECT_EQ(phases, (std::vector{Phase::kSpecialCollectibleCollected, Phase::kSpecialCollectibleCollected,
                                   Phase::kChestDestroyed}));
    restart();
    EXPECT_TRUE(DBInfoManager::getRelicById(3)->collected);
    EXPECT_TRUE(DBInfoManager::getBlueprintById(7)->available);
    EXPECT_EQ(ZBCredits::getCredits(kCreditPotion), 1);
    const LevelSavedInfos& found = ContinentLevelsManager::getLevel().savedInfos;
    EXPECT_EQ(found.relicsRevealed, 1);
    EXPECT_EQ(found.bluePrintsRevealed, 1);
    EXPECT_FALSE(readDigSiteSummary(1, 1).hasHiddenItems());
    EXPECT_TRUE(site.getGridConfiguration().collectionObjects.empty());
}

TEST_F(DigVisitTest, BrokenBlockStaysBrokenAndItsDropsArePaidOnce) {
    site.saveGridConfiguration(newTestSite(site, kBlock2TypeWallMine, {{kBlock2TypeCoal, kBlock2TypeEmpty}}));
    DigVisit visit(site, random);
    while (visit.grid().getExplorationBlock({1, 1})->block) visit.performAction({1, 1});
    for (int start = 0; start < 2; ++start) {
        restart();
        EXPECT_EQ(ZBCredits::getCredits(kCreditMaterialCoal), 1);
        EXPECT_EQ(site.getGridConfiguration().blockStates[0][0].blockType, kBlock2TypeEmpty);
    }
}

TEST_F(DigVisitTest, ABetterPickDigsFaster) {
    const auto hits = [&](int pick) {
        DBInfoManager::savePlayerEquip(*DBInfoManager::getEquipById(pick));
        site.saveGridConfiguration(
            newTestSite(site, kBlock2TypeWallMine, {{kBlock2TypeStone2, kBlock2TypeEmpty}}));
        DigVisit visit(site, random);
        int count = 0;
        for (; visit.grid().getExplorationBlock({1, 1})->block; ++count) visit.performAction({1, 1});
        return count;
    };
    EXPECT_LT(hits(12), hits(1));
}

TEST_F(DigVisitTest, ArmorReducesDamageButNeverToZero) {
    DigVisit visit(site, random);
    const int armor = DBInfoManager::getPlayer().armor.power;
    ASSERT_GT(armor, 0);
    const struct {
        CellCoord enemy;
        int damage;
    } cases[] = {{kDragon, blockInfo(kBlock2TypeEnemy8)->attackPower - armor}, {kBat, 1}};
    for (const auto& [enemy, damage] : cases) {
        int criticals = 0;
        for (int i = 0; i < 1000; ++i) {
            const DigVisit::Counterstrike strike = visit.rollCounterstrike(enemy);
            EXPECT_EQ(strike.damage, strike.isCritical ? 2 * damage : damage);
            criticals += strike.isCritical;
        }
        EXPECT_NEAR(criticals, 100, 40);
    }
}

TEST_F(DigVisitTest, UsesOnlyItemsThatThePlayerOwns) {
    ZBCredits::setCredits(kCreditLife, 10);
    DigVisit visit(site, random);
    EXPECT_FALSE(visit.useHint());
    EXPECT_FALSE(visit.usePotion());
    visit.explodeBomb({2, 2});
    EXPECT_TRUE(phases.empty());
    EXPECT_TRUE(visit.grid().getExplorationBlock(kRelicCell)->block);

    for (const auto credit : {kCreditHints, kCreditPotion, kCreditBomb}) ZBCredits::setCredits(credit, 1);
    EXPECT_TRUE(visit.useHint());
    EXPECT_TRUE(visit.usePotion());
    EXPECT_EQ(LifeManager::getLife(), 10 + kPotionRecoverAmmount);
    ZBCredits::setCredits(kCreditPotion, 1);
    LifeManager::restoreFullLife();
    EXPECT_FALSE(visit.usePotion()) << "full health needs no potion";
    ZBCredits::setCredits(kCreditPotion, 0);
    visit.explodeBomb({2, 2});
    for (const auto credit : {kCreditHints, kCreditPotion, kCreditBomb})
        EXPECT_EQ(ZBCredits::getCredits(credit), 0) << credit;
    EXPECT_FALSE(visit.grid().getExplorationBlock(kRelicCell)->block);
    EXPECT_TRUE(visit.grid().getExplorationBlock(kChestCell)->block);
    EXPECT_TRUE(DBInfoManager::getRelicById(3)->collected);
}

}  // namespace
