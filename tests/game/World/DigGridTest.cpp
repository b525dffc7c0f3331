#include <gtest/gtest.h>

#include <map>

#include "game/World/DigGrid.h"
#include "game/World/DigSiteManager.h"
#include "support/Folders.h"
#include "support/Sites.h"
#include "support/TemporaryFolder.h"

namespace {

using Outcome = Hit::Outcome;
using enum CollectionObject::Type;

const std::map<char, BlockType> kBlocks{
    {'.', kBlock2TypeEmpty},  {'#', kBlock2TypeWallMine}, {'d', kBlock2TypeDirt},
    {'s', kBlock2TypeStone1}, {'c', kBlock2TypeChest},    {'b', kBlock2TypeEnemy1},
    {'g', kBlock2TypeEnemy6}, {'^', kBlock2TypeEntrance}, {'i', kBlock2TypeSilver},
};

GridConfiguration siteFrom(const std::vector<std::string>& picture,
                           std::vector<CollectionObject> hidden = {}) {
    GridConfiguration site;
    for (const std::string& row : picture) {
        auto& states = site.blockStates.emplace_back();
        for (char block : row) states.push_back({kBlocks.at(block)});
    }
    site.collectionObjects = std::move(hidden);
    return site;
}

// Returns a character for each cell: ' ' under fog, '-' half revealed, '+' revealed, 'x' visible but locked
// by an enemy.
std::vector<std::string> fogMap(const DigGrid& grid) {
    std::vector<std::string> rows(static_cast<size_t>(grid.configuration().rows()));
    for (const ExplorationCell& cell : grid.cells())
        rows[cell.coord.row - 1] +=
            cell.fog != FogState::kCovered && cell.isLocked() ? 'x' : " -+"[static_cast<int>(cell.fog)];
    return rows;
}
using FogMap = std::vector<std::string>;

class DigGridTest : public testing::Test {
protected:
    DigGrid::Params params(GridConfiguration site) {
        return {std::move(site), equipment, random, [this] { return now; }};
    }

    Random random{7};
    double now = 1000;
    DigEquipment equipment;
};

TEST_F(DigGridTest, LiftsTheFogAroundEmptyCells) {
    DigGrid grid(params(siteFrom({"ddddd",  //
                                  "ddddd",  //
                                  "dd.dd",  //
                                  "ddddd"})));
    EXPECT_EQ(fogMap(grid), (FogMap{"     ",  //
                                    " -+- ",  //
                                    " +++ ",  //
                                    " -+- "}));
    EXPECT_FALSE(grid.digBlock({2, 2}));  // only half revealed
    EXPECT_FALSE(grid.digBlock({1, 1}));
    EXPECT_FALSE(grid.digBlock({3, 3}));  // empty
    EXPECT_FALSE(grid.digBlock({9, 9}));

    std::vector<CellCoord> revealed;
    const Subscription listening =
        grid.onRevealed.add([&](const ExplorationCell& cell) { revealed.push_back(cell.coord); });
    EXPECT_EQ(grid.digBlock({3, 2}).outcome, Outcome::kDestroyed);
    EXPECT_EQ(fogMap(grid), (FogMap{" -+- ",  //
                                    " +++ ",  //
                                    " +++ ",  //
                                    " -+- "}));
    EXPECT_EQ(revealed, (std::vector<CellCoord>{{3, 1}, {2, 2}, {4, 2}}));
}

TEST_F(DigGridTest, DestroysABlockWhenItsHitPointsRunOut) {
    equipment.pick = {.power = 2, .bonusAttack = {{kBlock2TypeSilver, 3}}};
    DigGrid grid(params(siteFrom({"s.i"})));
    EXPECT_EQ(grid.digBlock({1, 1}).outcome, Outcome::kDamaged);
    EXPECT_EQ(grid.digBlock({1, 1}).outcome, Outcome::kDamaged);
    EXPECT_EQ(grid.cells()[0].healthFraction(), 0.2);
    EXPECT_EQ(grid.configuration().blockStates[0][0].currentHP, 1);
    EXPECT_EQ(grid.digBlock({1, 1}).outcome, Outcome::kDestroyed);
    EXPECT_EQ(grid.configuration().blockStates[0][0].currentHP, std::nullopt);
    EXPECT_EQ(grid.configuration().focusCell, (CellCoord{1, 1}));

    EXPECT_EQ(grid.digBlock({3, 1}).bonus, 3);
    EXPECT_EQ(grid.digBlock({3, 1}).outcome, Outcome::kDestroyed);  // 10 hit points, 5 for each hit
}

TEST_F(DigGridTest, RevealedEnemyLocksItsNeighbours) {
    equipment.weapon.power = 3;
    DigGrid grid(params(siteFrom({"dddd#",  //
                                  "ddb.#",  //
                                  "dddd#"})));
    EXPECT_EQ(fogMap(grid), (FogMap{"  xx-",  //
                                    "  +++",  //
                                    "  xx-"}));
    EXPECT_FALSE(grid.digBlock({4, 1}));

    now = 5000;
    while (grid.digBlock({3, 2}).outcome != Outcome::kDestroyed) {
        EXPECT_FALSE(grid.digBlock({3, 2})) << "while it is invulnerable";
        now += kEnemyInvulnerableTime;
    }
    EXPECT_EQ(fogMap(grid), (FogMap{" -++-",  //
                                    " ++++",  //
                                    " -++-"}));
    EXPECT_TRUE(grid.digBlock({4, 1}));
}

TEST_F(DigGridTest, CriticalHitsDoubleOnlyAttacksOnEnemies) {
    equipment.weapon = {.power = 1, .bonusAttack = {{kBlock2TypeEnemy6, 1}}};
    int criticals = 0;
    for (int i = 0; i < 1000; ++i) {
        DigGrid grid(params(siteFrom({"g.s"})));
        const Hit strike = grid.digBlock({1, 1});
        EXPECT_EQ(strike.attack, strike.isCritical ? 4 : 2);
        criticals += strike.isCritical;
        EXPECT_EQ(grid.digBlock({3, 1}).attack, 1);
    }
    EXPECT_NEAR(criticals, 350, 50);
}

TEST_F(DigGridTest, CountsFoundObjectsWithoutDroppingPickups) {
    DigGrid grid(params(siteFrom(
        {"d.d", "#c#"},
        {{kRelic, {1, 1}, "4"}, {kChest, {2, 2}, "diamond"}, {kBlueprint, {2, 1}, "not under a block"}})));
    EXPECT_EQ(grid.configuration().collectionObjects.size(), 2);
    std::string found;
    const Subscription listening = grid.onDestroyed.add([&](const Destruction& destruction) {
        found += destruction.foundObject->contentName + " ";
        EXPECT_TRUE(destruction.drops.empty());
        // The listener may save the site, so the block must already be gone. Otherwise the object could be
        // found twice.
        EXPECT_EQ(grid.configuration().blockStates[0][0].blockType, kBlock2TypeEmpty);
    });
    grid.digBlock({1, 1});
    EXPECT_EQ(grid.configuration().specialCollectibles.relicsCollected, 1);
    grid.digBlock({2, 2});
    EXPECT_EQ(found, "4 diamond ");
    EXPECT_EQ(grid.configuration().specialCollectibles.collected(), 1);
    EXPECT_TRUE(grid.configuration().collectionObjects.empty());
}

TEST_F(DigGridTest, BombDestroysBlocksUnderFogAndLockedBlocks) {
    DigGrid grid(params(siteFrom({"ddddd",  //
                                  "ssc.g",  //
                                  "#####"})));
    EXPECT_TRUE(grid.canPlaceBomb({4, 2}));
    EXPECT_FALSE(grid.canPlaceBomb({4, 1}));  // locked
    EXPECT_FALSE(grid.canPlaceBomb({1, 1}));  // under fog
    EXPECT_FALSE(grid.canPlaceBomb({4, 3}));  // a wall

    EXPECT_EQ(grid.bombBlock({4, 1}).outcome, Outcome::kDestroyed);
    EXPECT_EQ(grid.bombBlock({1, 2}).outcome, Outcome::kDestroyed);
    EXPECT_FALSE(grid.bombBlock({3, 2}));
    EXPECT_FALSE(grid.bombBlock({3, 3}));
    const Hit enemy = grid.bombBlock({5, 2});
    EXPECT_EQ(enemy.attack, enemy.isCritical ? 20 : 10);
}

TEST_F(DigGridTest, WallProtectsTheCellBehindIt) {
    const DigGrid grid(params(siteFrom({"ddddd",  //
                                        "ddddd",  //
                                        "d#ddd",  //
                                        "ddddd"})));
    const std::vector<CellCoord> area = grid.blastArea({3, 3});
    const auto isHit = [&](CellCoord coord) { return std::ranges::find(area, coord) != area.end(); };
    EXPECT_EQ(area.size(), 9 + 2);  // one of the four outer cells is behind a wall, another one is outside
    EXPECT_FALSE(isHit({1, 3}));
    EXPECT_TRUE(isHit({5, 3}));
    EXPECT_TRUE(isHit({3, 1}));
    EXPECT_EQ(grid.blastArea({5, 1}).size(), 4 + 2);
}

// Digs out every site completely, and reloads it after every fifth round.
TEST_F(DigGridTest, EverySiteCanBeDugOutAndLoadsUnchanged) {
    Files::setFolder(Files::Folder::kResources, kSourceFolder);
    const TemporaryFolder documents(Files::Folder::kDocuments);
    equipment = {.pick = {.power = 25}, .weapon = {.power = 9}, .armor = {}};
    forEachSite([&](int continent, int number) {
        auto grid =
            std::make_unique<DigGrid>(params(DigSiteManager(continent, number).getGridConfiguration()));
        bool isBusy = true;
        for (int round = 1; isBusy; ++round) {
            isBusy = false;
            for (const ExplorationCell& cell : grid->cells()) isBusy |= bool(grid->digBlock(cell.coord));
            now += kEnemyInvulnerableTime;
            if (isBusy && round % 5 != 0) continue;
            const FogMap before = fogMap(*grid);
            grid = std::make_unique<DigGrid>(params(grid->configuration()));
            ASSERT_EQ(fogMap(*grid), before) << "site " << number;
        }
        const SpecialCollectibles& found = grid->configuration().specialCollectibles;
        EXPECT_EQ(found.collected(), found.total()) << "site " << number;
        for (const ExplorationCell& cell : grid->cells())
            EXPECT_FALSE(cell.isDestructible()) << number << ": " << cell.coord.col << "," << cell.coord.row;
    });
}

TEST(DigDrops, DependOnTheirWeightsAndTheEquipment) {
    Random random{3};
    const auto coinsIn1000 = [&](const DigEquipment& equipment) {
        int coins = 0;
        for (int i = 0; i < 1000; ++i)
            for (const Drop& drop : rollDrops(*blockInfo(kBlock2TypeDirt), equipment, random))
                coins += drop.type == kCollectibleTypeCoin ? drop.amount : 0;
        return coins;
    };
    const DigTool lucky{.bonusDrops = {{kCollectibleTypeCoin, 1, 20}}};
    const DigTool charmed{.bonusDrops = {{kCollectibleTypeCoin, 1, 60}}};
    const DigTool misplaced{.bonusDrops = {{kCollectibleTypeCoin, 2, 90}, {kCollectibleTypeBone, 1, 90}}};
    EXPECT_NEAR(coinsIn1000({}), 300, 45);
    EXPECT_NEAR(coinsIn1000({.armor = misplaced}), 300, 45);
    EXPECT_NEAR(coinsIn1000({.pick = lucky}), 500, 50);
    EXPECT_EQ(coinsIn1000({.pick = lucky, .weapon = charmed}), 1000);

    const std::vector<Drop> dragon{{kCollectibleTypeExp, 16}, {kCollectibleTypeScale, 1}};
    EXPECT_EQ(rollDrops(*blockInfo(kBlock2TypeEnemy8), {}, random), dragon);
}

}  // namespace
