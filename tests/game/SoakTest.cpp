// Kills the process again and again while a simulated player explores, digs, forges and claims. After each
// kill, checks that the player has got everything that is missing from the maps, and only once. By default,
// it kills the process about 20 times. For more, use
//
//     SOAK_KILLS=5000 game_tests --gtest_filter=GameSoak.*
#include <gtest/gtest.h>
#include <sched.h>
#include <signal.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <map>

#include "game/Configs/ChestRewardConfig.h"
#include "game/Configs/LevelsConfig.h"
#include "game/Forge/Forge.h"
#include "game/Player/EnergyManager.h"
#include "game/Player/ExperienceManager.h"
#include "game/Player/Rewards.h"
#include "game/Startup.h"
#include "game/World/ContinentVisit.h"
#include "game/World/DigVisit.h"
#include "game/World/MapDocument.h"
#include "platform/Errors.h"
#include "support/Folders.h"
#include "support/Sites.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBDB.h"

namespace {

using Amounts = std::map<std::string, double, std::less<>>;

template <class Counts, class Key>
auto valueOf(const Counts& counts, const Key& key) {
    const auto found = counts.find(key);
    return found == counts.end() ? 0 : found->second;
}

void explore(Random& random) {
    ContinentVisit visit(random);
    const ContinentConfiguration& map = visit.continent();
    for (int i = 0; i < 30; ++i) {
        const auto draw = [&](int last) { return std::uniform_int_distribution(1, last)(random); };
        const CellCoord coord{draw(map.columns()), draw(map.rows())};
        if (visit.actionAt(coord) != ContinentVisit::Action::kReveal) continue;
        for (const Drop& drop : visit.reveal(coord).drops)
            if (draw(2) == 1) Rewards::grant({.type = drop.type});  // the others stay uncollected
    }
}

void dig(const DigSiteManager& site, Random& random) {
    DigVisit visit(site, random);
    std::vector<Drop> drops;
    const auto listening =
        visit.grid().onDestroyed.add([&](const Destruction& destruction) { drops = destruction.drops; });
    for (bool isDone = false; !isDone;) {
        isDone = true;
        for (const ExplorationCell& cell : visit.grid().cells()) {
            if (!cell.block || !visit.performAction(cell.coord)) continue;
            isDone = false;
            for (const Drop& drop : std::exchange(drops, {}))
                if (random() % 2 == 0) Rewards::grant({.type = drop.type});
        }
    }
}

void forge() {
    ZBRealWorldClocks clocks({.notification = kCraftClocks});
    for (const Blueprint& blueprint : DBInfoManager::getAvailableBlueprints()) {
        if (Forge::craft(blueprint, clocks)) Forge::claim(blueprint, clocks);
    }
    for (const RelicGroup& group : DBInfoManager::getAllRelicsGroups())
        if (group.completed) Rewards::claim(group);
}

// Plays until the process is killed after `cpuTime` microseconds of CPU time. Real time would depend on how
// busy the machine is.
[[noreturn]] void play(int cpuTime) {
    const itimerval timer{.it_interval = {}, .it_value = {cpuTime / 1'000'000, cpuTime % 1'000'000}};
    setitimer(ITIMER_PROF, &timer, nullptr);
    Random random(std::random_device{}());
    startServices();
    EnergyManager::setCostOfAction(0);
    forEachSite([&](int continent, int site) {
        ContinentLevelsManager::setLevel(continent);
        explore(random);
        dig(DigSiteManager(continent, site), random);
        forge();
    });
    for (;;) sched_yield();
}

// Everything that the player must have received, calculated from the saved maps, levels and relic groups.
struct Ledger {
    Amounts credits;
    std::map<int, int> sites, relics, blueprints;  // by continent
};

Ledger count() {
    Ledger ledger;
    forEachSite([&](int continent, int number) {
        const DigSiteManager site(continent, number);
        if (!Files::exists(site.getSaveFileName(), Files::Folder::kDocuments)) return;
        const GridConfiguration now = site.getGridConfiguration();
        const GridConfiguration map =
            configurationFromMap(readResource("assets/DigSitesContinent" + std::to_string(continent) +
                                              "/DigSite" + std::to_string(number) + ".json"));
        for (size_t row = 0; row < map.blockStates.size(); ++row)
            for (size_t column = 0; column < map.blockStates[row].size(); ++column) {
                const BlockType before = map.blockStates[row][column].blockType;
                const BlockInfo* block = blockInfo(before);
                if (!block || now.blockStates[row][column].blockType == before || block->drops.empty())
                    continue;
                const std::string_view material = kCollectibles[block->drops[0].type].credit;
                const CellCoord coord{static_cast<int>(column) + 1, static_cast<int>(row) + 1};
                const bool hidSomething =
                    std::ranges::find(map.collectionObjects, coord, &CollectionObject::coord) !=
                    map.collectionObjects.end();
                if (!material.empty() && !hidSomething) ++ledger.credits[std::string(material)];
            }
        for (const CollectionObject& hidden : map.collectionObjects) {
            if (std::ranges::find(now.collectionObjects, hidden.coord, &CollectionObject::coord) !=
                now.collectionObjects.end())
                continue;
            if (hidden.type == CollectionObject::Type::kChest) {
                const ChestReward& reward = *chestReward(hidden.contentName);
                ledger.credits[std::string(reward.credit)] += reward.amount;
            }
            ledger.relics[continent] += hidden.type == CollectionObject::Type::kRelic;
            ledger.blueprints[continent] += hidden.type == CollectionObject::Type::kBlueprint;
        }
    });
    for (int continent = 1; continent <= 5; ++continent) {
        const ContinentConfiguration map = ContinentLevelsManager::getConfiguration(continent);
        const ContinentLevel& level = continentLevels()[continent - 1];
        for (CellCoord coord{.row = 1}; coord.row <= map.rows(); ++coord.row)
            for (coord.col = 1; coord.col <= map.columns(); ++coord.col) {
                const int site = at(map.explorationLayer.map, coord) - level.initialDigsite;
                ledger.sites[continent] += site >= 0 && site < level.totalDigSites &&
                                           at(map.explorationLayerState, coord) != kBlockStateIdle;
            }
    }
    for (int level = 2; level <= ExperienceManager::getCurrentLevel(); ++level)
        ledger.credits[levelReward(level).name] += levelReward(level).quantity;
    for (const RelicGroup& group : DBInfoManager::getAllRelicsGroups())
        if (group.claimed) ledger.credits[group.rewardType] += group.rewardAmount;
    return ledger;
}

TEST(GameSoak, KillingTheProcessLosesAndDuplicatesNothing) {
    const char* wanted = std::getenv("SOAK_KILLS");
    const int kills = wanted ? std::atoi(wanted) : 20;
    const TemporaryFolder documents(Files::Folder::kDocuments);
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    int errors = 0;
    const Subscription listening = Errors::onUnhandled([&](auto&) { ++errors; });
    startServices();
    for (const int best : {12, 25, 33}) DBInfoManager::savePlayerEquip(*DBInfoManager::getEquipById(best));
    ExperienceManager::increaseExp(3000);  // so that the player can forge everything
    stopServices();
    std::mt19937 random(std::random_device{}());
    int crafted = 0;
    // On a slow machine, more and longer runs are needed until a blueprint can be forged.
    for (int kill = 1; kill <= kills || (crafted == 0 && kill <= 5 * kills); ++kill) {
        const int cpuTime = std::uniform_int_distribution(1, 1'000'000 * (1 + kill / kills))(random);
        const pid_t player = fork();
        ASSERT_GE(player, 0);
        if (player == 0) play(cpuTime);
        int status = 0;
        waitpid(player, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGPROF)
            << "the process ended too early: " << status;

        startServices();
        const Ledger ledger = count();
        // Materials come only from dig sites, and only the forge uses them.
        Amounts spent;
        crafted = 0;
        for (const std::string& name : ZBDB::select(
                 "SELECT product FROM blueprint", [](const ZBDB::Row& row) { return row.text("product"); })) {
            const Product* product = ZBProducts::getProduct(name);
            if (!product || !product->alreadyBoughtProduct()) continue;
            ++crafted;
            for (const CreditEntry& material : *product->chargeCredits)
                spent[material.name] += material.quantity;
        }
        for (const CollectibleInfo& material : kCollectibles) {
            if (material.credit.empty()) continue;
            ASSERT_EQ(ZBCredits::getCredits(material.credit) + valueOf(spent, material.credit),
                      valueOf(ledger.credits, material.credit))
                << material.name;
        }
        for (const std::string_view credit : {kCreditPotion, kCreditBomb, kCreditHints})
            ASSERT_EQ(ZBCredits::getCredits(credit), valueOf(ledger.credits, credit)) << credit;
        ASSERT_EQ(ZBCredits::getCredits(kCreditDiamonds), 2 + valueOf(ledger.credits, kCreditDiamonds));
        int relics = 0;
        for (const RelicGroup& group : DBInfoManager::getAllRelicsGroups())
            relics += static_cast<int>(
                std::ranges::count(DBInfoManager::getAllRelicsByGroup(group.id), true, &Relic::collected));
        for (int continent = 1; continent <= 5; ++continent) {
            const LevelSavedInfos& found = ContinentLevelsManager::getLevelForIndex(continent)->savedInfos;
            ASSERT_EQ(found.digSitesRevealed, valueOf(ledger.sites, continent));
            ASSERT_EQ(found.relicsRevealed, valueOf(ledger.relics, continent));
            ASSERT_EQ(found.bluePrintsRevealed, valueOf(ledger.blueprints, continent));
            relics -= found.relicsRevealed;
        }
        ASSERT_EQ(relics, 0);
        ASSERT_EQ(errors, 0);
        stopServices();
    }
    EXPECT_GT(crafted, 0);
}

}  // namespace
