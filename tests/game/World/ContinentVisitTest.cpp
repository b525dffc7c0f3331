#include <algorithm>
#include <functional>

#include "game/Configs/SettingKeys.h"
#include "game/Player/EnergyManager.h"
#include "game/Player/LifeManager.h"
#include "game/World/ContinentVisit.h"
#include "support/GameServicesTest.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

using Action = ContinentVisit::Action;

class ContinentVisitTest : public GameServicesTest {
protected:
    ContinentVisitTest() {
        ZBSettings::write(kSettingEnergyForAction, 1);
        ZBCredits::setCredits(kCreditEnergy, 100);
    }

    // Returns the first cell for which `isWanted` returns true, row by row.
    static CellCoord find(const ContinentVisit& visit, const std::function<bool(CellCoord)>& isWanted) {
        const ContinentConfiguration& continent = visit.continent();
        for (CellCoord coord{.row = 1}; coord.row <= continent.rows(); ++coord.row)
            for (coord.col = 1; coord.col <= continent.columns(); ++coord.col)
                if (isWanted(coord)) return coord;
        throw std::runtime_error("there is no such cell");
    }
    static CellCoord findCode(const ContinentVisit& visit, int code) {
        return find(visit, [&](CellCoord coord) { return visit.codeAt(coord) == code; });
    }
    static CellCoord findFog(const ContinentVisit& visit) {
        return find(visit, [&](CellCoord coord) {
            return visit.codeAt(coord) == 0 && visit.stateAt(coord) == kBlockStateIdle;
        });
    }

    Random random{7};
};

}  // namespace

TEST_F(ContinentVisitTest, StartsAtTheHouseWithAllLandUnderFog) {
    for (int index = 1; index <= 5; ++index) {
        ContinentLevelsManager::setLevel(index);
        const ContinentVisit visit(random);
        const CellCoord house = findCode(visit, kHouseCode);
        EXPECT_EQ(visit.balloonCell(), house);
        find(visit, [&](CellCoord coord) {
            const bool isWater = std::ranges::any_of(
                visit.continent().backgroundLayers,
                [&](const GridLayer& layer) { return layer.type == kLayerType4 && at(layer.map, coord); });
            const BlockState expected = coord == house ? kBlockStateTarget
                                        : isWater      ? kBlockStateEmpty
                                                       : kBlockStateIdle;
            EXPECT_EQ(visit.stateAt(coord), expected) << index << ": " << coord.col << "," << coord.row;
            return coord == CellCoord{visit.continent().columns(), visit.continent().rows()};
        });
    }
}

TEST(ContinentWithoutAHouse, HasTheBalloonInTheMiddle) {
    const Json sites = {
        {"properties", {{"type", "5"}}}, {"width", 8}, {"height", 6}, {"data", std::vector(8 * 6, 0)}};
    EXPECT_EQ(continentFromMap({{"layers", Json::array({sites})}}).balloonCell, (CellCoord{4, 3}));
}

TEST_F(ContinentVisitTest, ReturnsTheActionOfATap) {
    ContinentVisit visit(random);
    const CellCoord house = visit.balloonCell();
    const CellCoord fog = findFog(visit);
    const CellCoord water =
        find(visit, [&](CellCoord coord) { return visit.stateAt(coord) == kBlockStateEmpty; });
    const CellCoord site = findCode(visit, 1);
    EXPECT_EQ(visit.actionAt(house), Action::kVisit);
    EXPECT_EQ(visit.actionAt(fog), Action::kReveal);
    EXPECT_EQ(visit.actionAt(site), Action::kReveal);
    EXPECT_EQ(visit.actionAt(water), Action::kNone);
    EXPECT_EQ(visit.actionAt({0, 1}), Action::kNone);
    EXPECT_EQ(visit.actionAt({1, visit.continent().rows() + 1}), Action::kNone);
    visit.reveal(site);
    visit.reveal(fog);
    EXPECT_EQ(visit.actionAt(site), Action::kVisit);
    EXPECT_EQ(visit.actionAt(fog), Action::kNone);

    ZBCredits::setCredits(kCreditEnergy, 0);
    EXPECT_EQ(visit.actionAt(site), Action::kVisit);
    for (CellCoord coord : {fog, water, findFog(visit)})
        EXPECT_EQ(visit.actionAt(coord), Action::kOfferEnergy);
}

TEST_F(ContinentVisitTest, ShowsANewSiteOfAnUpdateInARevealedCell) {
    const CellCoord site = findCode(ContinentVisit(random), 2);
    ContinentConfiguration continent = ContinentLevelsManager::getConfiguration(1);
    at(continent.explorationLayerState, site) = kBlockStateEmpty;
    ContinentLevelsManager::saveConfiguration(1, continent);
    for (int times = 0; times < 2; ++times) {
        EXPECT_EQ(ContinentVisit(random).actionAt(site), Action::kVisit);
        EXPECT_EQ(ContinentLevelsManager::getLevel().savedInfos.digSitesRevealed, 1);
        restart();
    }
}

TEST_F(ContinentVisitTest, SavesRevealedCells) {
    CellCoord fog;
    {
        ContinentVisit visit(random);
        fog = findFog(visit);
        const RevealResult found = visit.reveal(fog);
        EXPECT_EQ(found.site, 0);
        EXPECT_EQ(EnergyManager::getEnergy(), 99);
        visit.save();
    }
    restart();
    const ContinentVisit visit(random);
    EXPECT_EQ(visit.stateAt(fog), kBlockStateEmpty);
    EXPECT_EQ(visit.balloonCell(), fog);
    ContinentLevelsManager::setLevel(2);
    EXPECT_EQ(ContinentVisit(random).balloonCell(), findCode(ContinentVisit(random), kHouseCode));
}

TEST_F(ContinentVisitTest, SavesEachRevealedCellAtOnce) {
    ContinentVisit visit(random);
    const CellCoord site = findCode(visit, 2);
    visit.reveal(site);
    restart();
    EXPECT_EQ(ContinentVisit(random).stateAt(site), kBlockStateTarget);
    EXPECT_EQ(ContinentLevelsManager::getLevel().savedInfos.digSitesRevealed, 1);
    EXPECT_GE(ZBCredits::getCredits(kCreditCoins), 5) << "coins that were not collected before the restart";
    EXPECT_LT(EnergyManager::getEnergy(), 100 + kEnergyForItem);
    const double coins = ZBCredits::getCredits(kCreditCoins);
    restart();
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), coins);
}

TEST_F(ContinentVisitTest, GivesCoinsForADigSiteButNotForAStoneMan) {
    ContinentVisit visit(random);
    const auto coins = [](const RevealResult& found) {
        int sum = 0;
        for (const Drop& drop : found.drops)
            if (drop.type == kCollectibleTypeCoin) sum += drop.amount;
        return sum;
    };
    const int& revealed = ContinentLevelsManager::getLevel().savedInfos.digSitesRevealed;
    const RevealResult site = visit.reveal(findCode(visit, 2));
    EXPECT_EQ(site.site, 2);
    EXPECT_GE(coins(site), 5);
    EXPECT_EQ(revealed, 1);
    const RevealResult stone = visit.reveal(findCode(visit, 44));
    EXPECT_TRUE(stone.isStoneMan);
    EXPECT_LT(coins(stone), 5);
    EXPECT_EQ(revealed, 1);
    EXPECT_EQ(EnergyManager::getEnergy(), 98);
}

TEST_F(ContinentVisitTest, DropsPickupsWithTheExpectedProbability) {
    const AtomicSave quickly;
    ContinentVisit visit(random);
    std::map<CollectibleType, int> amounts;
    constexpr int kTimes = 1000;
    const auto revealOften = [&] {
        amounts.clear();
        for (int i = 0; i < kTimes; ++i) {
            for (const Drop& drop : visit.reveal(visit.balloonCell()).drops)
                amounts[drop.type] += drop.amount;
        }
    };
    ZBSettings::write(kSettingEnergyForAction, 0);
    visit.reveal(findFog(visit));
    revealOften();
    EXPECT_NEAR(amounts[kCollectibleTypeCoin], 0.20 * kTimes, 0.03 * kTimes);
    EXPECT_NEAR(amounts[kCollectibleTypeEnergy], 0.02 * kTimes, 0.01 * kTimes);
    EXPECT_EQ(amounts[kCollectibleTypeHeart], 0);  // no hearts while the hero's health is full
    LifeManager::removeLife(5);
    revealOften();
    EXPECT_NEAR(amounts[kCollectibleTypeHeart], 0.05 * kTimes, 0.015 * kTimes);
}

TEST_F(ContinentVisitTest, MarksASiteWhoseObjectsAreAllFound) {
    CellCoord site;
    {
        ContinentVisit visit(random);
        site = findCode(visit, 1);
        visit.reveal(site);
        visit.reveal(findCode(visit, 44));
        visit.save();
    }
    GridConfiguration dug = DigSiteManager(1, 1).getGridConfiguration();
    dug.specialCollectibles.relicsCollected = dug.specialCollectibles.totalRelics;
    dug.specialCollectibles.bluePrintsCollected = dug.specialCollectibles.totalBluePrints;
    DigSiteManager(1, 1).saveGridConfiguration(dug);
    const ContinentVisit visit(random);
    EXPECT_EQ(visit.stateAt(site), kBlockStateTargetNoItems);
    EXPECT_EQ(visit.stateAt(findCode(visit, 44)), kBlockStateTarget);
    EXPECT_EQ(visit.stateAt(findCode(visit, 2)), kBlockStateIdle);
}

TEST_F(ContinentVisitTest, HasNoFogOverWaterThatWasLandInAnOlderMap) {
    ContinentVisit visit(random);
    const CellCoord water =
        find(visit, [&](CellCoord coord) { return visit.stateAt(coord) == kBlockStateEmpty; });
    ContinentConfiguration continent = visit.continent();
    at(continent.explorationLayerState, water) = kBlockStateIdle;
    ContinentLevelsManager::saveConfiguration(1, continent);
    EXPECT_EQ(ContinentVisit(random).stateAt(water), kBlockStateEmpty);
}

TEST_F(ContinentVisitTest, StartsAgainIfTheSaveIsInvalid) {
    const std::string file = ContinentLevelsManager::getSaveFileName(1);
    const Json saves[] = {{{"lastCol", 1}},
                          {{"lastCol", 900}, {"lastRow", 1}},
                          {{"lastCol", 2}, {"lastRow", 2}, {"explorationLayerState", {{1, 2}, {1, 2}}}}};
    for (const Json& save : saves) {
        ZBTableToFile::write(save, file);
        const ContinentVisit visit(random);
        EXPECT_EQ(visit.balloonCell(), findCode(visit, kHouseCode)) << save;
        EXPECT_TRUE(Files::exists(file + "-damaged", Files::Folder::kDocuments));
    }
    ZBTableToFile::write({{"lastCol", 2}, {"lastRow", 3}}, file);
    EXPECT_EQ(ContinentVisit(random).balloonCell(), (CellCoord{2, 3}));
}

TEST(NearestSite, CountsStepsToTheNearestHiddenSite) {
    ContinentConfiguration continent;
    continent.explorationLayer.map.assign(12, std::vector(12, 0));
    continent.explorationLayerState.assign(12, std::vector(12, kBlockStateIdle));
    at(continent.explorationLayer.map, {3, 3}) = 5;
    const struct {
        CellCoord from;
        std::optional<int> distance;
    } cases[] = {{{4, 3}, 1}, {{2, 2}, 2}, {{3, 12}, 9}, {{4, 12}, 10}, {{5, 12}, {}}};
    for (const auto& [from, distance] : cases)
        EXPECT_EQ(nearestSiteDistance(continent, from), distance) << from.col << "," << from.row;
    at(continent.explorationLayerState, {3, 3}) = kBlockStateTarget;
    EXPECT_EQ(nearestSiteDistance(continent, {4, 3}), std::nullopt);
}
