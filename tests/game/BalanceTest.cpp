// Tests the balance of the whole game with the real maps, database and products. To read the printed tables,
// run only these tests: game_tests --gtest_filter='Balance*'
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "game/Configs/Collectibles.h"
#include "game/Configs/CreditsConfig.h"
#include "game/Configs/LevelsConfig.h"
#include "game/balance/Journey.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/storage/ZBDB.h"

namespace {

using enum Blueprint::CraftType;

constexpr const char* kNames[] = {"", "Ismia", "Gitsis", "Kryos", "Pyrrhia", "Aesis"};

template <class... Values>
void print(fmt::format_string<Values...> text, Values&&... values) {
    if (!testing::GTEST_FLAG(brief)) fmt::print(text, std::forward<Values>(values)...);
}

class Balance : public testing::Test {
protected:
    // Loaded once for all tests, because loading takes longer than most tests.
    static void SetUpTestSuite() { world = std::make_unique<World>(); }
    static void TearDownTestSuite() { world.reset(); }

    static inline std::unique_ptr<World> world;
};

// The amount of materials is limited, so whatever the player forges first must leave enough for the rest.
TEST_F(Balance, MaterialsAreScarceButEnoughForAllRecipes) {
    Materials found, needed;
    std::map<std::string_view, std::string> table;
    for (int continent = 1; continent <= 5; ++continent) {
        for (const Site& site : world->sites) {
            if (site.continent == continent) addMaterials(site, found);
        }
        for (const Forgeable& blueprint : world->blueprints) {
            if (blueprint.continent != continent) continue;
            for (const CreditEntry& price : *blueprint.recipe->chargeCredits) {
                needed[price.name] += price.quantity;
                // Only the Rescue Machine may cost more than half of the material that the player can find
                // until then.
                const double fraction = blueprint.craftType == kRescueMachine ? 1 : 0.5;
                EXPECT_LE(price.quantity, found[price.name] * fraction) << "blueprint " << blueprint.id;
            }
        }
        bool halfPaysForAll = true;
        for (const CollectibleInfo& info : kCollectibles) {
            if (info.credit.empty()) continue;
            const double need = needed[std::string(info.credit)], available = found[std::string(info.credit)];
            table[info.name] +=
                fmt::format(" {:>8}", available > 0 ? fmt::format("{}/{}", need, available) : "");
            EXPECT_LE(need, available) << info.name << " up to " << kNames[continent];
            if (need > available / 2) halfPaysForAll = false;
        }
        EXPECT_FALSE(halfPaysForAll) << kNames[continent]
                                     << ": half of the materials are enough for all recipes";
    }
    print("\nNeeded by all recipes so far, of what lies in the dig sites so far\n{:12}", "");
    for (int continent = 1; continent <= 5; ++continent) print(" {:>8}", kNames[continent]);
    for (const CollectibleInfo& info : kCollectibles) {
        if (!info.credit.empty()) print("\n{:12}{}", info.name, table[info.name]);
    }
    print("\n");
}

TEST_F(Balance, EveryRelicAndBlueprintIsHiddenExactlyOnce) {
    const struct {
        CollectionObject::Type type;
        ZBDB::Sql ids;
    } kinds[] = {{CollectionObject::Type::kRelic, "SELECT id FROM relic ORDER BY id"},
                 {CollectionObject::Type::kBlueprint, "SELECT id FROM blueprint ORDER BY id"}};
    for (const auto& kind : kinds) {
        std::vector<int> hidden;
        for (const Site& site : world->sites) {
            for (const HiddenObject& object : site.hiddenObjects) {
                if (object.type == kind.type) hidden.push_back(std::stoi(object.content));
            }
        }
        std::ranges::sort(hidden);
        EXPECT_EQ(hidden, ZBDB::select(kind.ids, [](const ZBDB::Row& row) { return row.integer("id"); }));
    }
    for (const Forgeable& blueprint : world->blueprints) {
        const bool hasItem = blueprint.craftType != kEquip || world->items.contains(blueprint.equipId);
        EXPECT_TRUE(blueprint.recipe && hasItem) << "blueprint " << blueprint.id;
    }
}

TEST_F(Balance, HalfOfTheEnemiesGiveEnoughExperienceForEveryRecipe) {
    ZBPlayerLevelManager levels(playerLevels());
    double experience = 0;
    for (int continent = 1; continent <= 5; ++continent) {
        for (const Site& site : world->sites) {
            if (site.continent != continent) continue;
            for (BlockType block : site.cells) {
                const BlockInfo* info = blockInfo(block);
                if (info && info->isEnemy()) {
                    experience += dropsOf(block, world->firstOutfit())[kCollectibleTypeExp] / 2;
                }
            }
        }
        for (const Forgeable& blueprint : world->blueprints) {
            if (blueprint.continent != continent) continue;
            EXPECT_LE(levels.getExperienceForLevel(blueprint.minLevel), experience)
                << "blueprint " << blueprint.id;
        }
    }
}

// Returns true if the player can reach the object without getting any of the material. An enemy that drops
// the material also blocks the cells around it.
bool canMiss(std::string_view material, const Site& site, std::string_view content) {
    const auto dropsMaterial = [&](int cell) { return materialOf(site.cells[cell]) == material; };
    const auto isBlocked = [&](int cell) {
        return dropsMaterial(cell) || std::ranges::any_of(site.around(cell), [&](int near) {
                   return dropsMaterial(near) && blockInfo(site.cells[near])->isEnemy();
               });
    };
    std::vector<int> reached;
    for (int cell = 0; cell < std::ssize(site.cells); ++cell) {
        const BlockType block = site.cells[cell];
        if (block == kBlock2TypeEmpty || block == kBlock2TypeEntrance) reached.push_back(cell);
    }
    std::set<int> seen(reached.begin(), reached.end());
    for (std::size_t i = 0; i < reached.size(); ++i) {
        for (int next : site.sides(reached[i])) {
            const BlockInfo* info = blockInfo(site.cells[next]);
            if (info && info->maxHP > 0 && !isBlocked(next) && seen.insert(next).second)
                reached.push_back(next);
        }
    }
    return seen.contains(std::ranges::find(site.hiddenObjects, content, &HiddenObject::content)->cell);
}

// The tutorial includes two crafts. The player can only tap "Craft", and then the button that finishes the
// craft for a diamond. So they must have the materials and the diamonds.
TEST_F(Balance, TutorialAlwaysHasTheMaterialsForItsCrafts) {
    Materials materials;
    for (const auto& [number, id] : {std::pair{1, 34}, {2, 2}}) {
        for (const char* material : {"kCreditMaterialCoal", "kCreditMaterialLeather"}) {
            if (!canMiss(material, world->site(number), std::to_string(id))) ++materials[material];
        }
        const Forgeable& blueprint = *std::ranges::find(world->blueprints, id, &Forgeable::id);
        EXPECT_EQ(blueprint.minLevel, 1);
        for (const CreditEntry& price : *blueprint.recipe->chargeCredits) {
            EXPECT_GE(materials[price.name] -= price.quantity, 0) << price.name << " for blueprint " << id;
        }
    }
    const double finishNowPrice =
        ZBProducts::getProduct("kProductHurryCraft")->chargedCreditsOfType(kCreditDiamonds);
    EXPECT_GE(startingCredits().at("kCreditDiamonds"), 2 * finishNowPrice);

    // If the hero died, the player could spend the second diamond on coins for a faster revival. So the hero
    // must survive both sites even with the worst luck.
    const Outfit outfit = world->firstOutfit();
    double worst = 0;
    for (int number : {1, 2}) {
        for (BlockType block : world->site(number).cells) {
            const BlockInfo* info = blockInfo(block);
            if (!info || !info->isEnemy()) continue;
            const double strikes = std::ceil(info->maxHP / double(outfit.weapon->powerAgainst(block))) - 1;
            worst += strikes * 2 * std::max(1, info->attackPower - outfit.armor->powerAgainst(block));
        }
    }
    EXPECT_LT(worst, startingCredits().at("kCreditLife"));
}

// Compares the price of each item with its benefit, both converted to energy at shop prices. The price is the
// digging for its materials. The benefit is less digging, less lost health and more pickups in the other
// sites of its continent and the next one, compared with the best equipment so far.
TEST_F(Balance, EveryItemIsWorthItsPrice) {
    const auto rate = [](const char* product, std::string_view credit) {
        const Product& pack = *ZBProducts::getProduct(product);
        return pack.purchasedCreditsOfType(credit) / pack.chargedCreditsOfType(kCreditCoins);
    };
    const double energyForCoin = rate("kProductEnergyPack1", kCreditEnergy);
    const double energyForHealth =
        energyForCoin / (rate("kProductHealthPotionPack1", kCreditPotion) * kPotionRecoverAmmount);

    const auto effort = [&](const Site& site, const Outfit& outfit) {
        std::map<BlockType, int> blocks;
        for (BlockType block : site.cells) ++blocks[block];
        double energy = 0;
        for (auto [block, count] : blocks) {
            if (!blockInfo(block) || blockInfo(block)->maxHP == 0) continue;
            auto drops = dropsOf(block, outfit);
            energy += count * (hitsFor(block, outfit) + healthLostTo(block, outfit) * energyForHealth -
                               drops[kCollectibleTypeEnergy] * kEnergyForItem -
                               drops[kCollectibleTypeHeart] * energyForHealth -
                               (drops[kCollectibleTypeCoin] + drops[kCollectibleTypeExp]) * energyForCoin);
        }
        return energy;
    };

    print("\n{:17} {:>5} {:>6} {:>6}  better in\n", "", "power", "price", "saves");
    std::vector<const Item*> owned{&world->items.at(1), &world->items.at(13), &world->items.at(26)};
    Outfit strongest = world->firstOutfit();
    for (const Forgeable& blueprint : world->blueprints) {
        if (blueprint.craftType != kEquip) continue;
        const Item& item = world->items.at(blueprint.equipId);

        double price = 0;
        for (const CreditEntry& material : *blueprint.recipe->chargeCredits) {
            double cheapest = 1e9;
            for (const auto& [block, info] : allBlocks()) {
                if (materialOf(block) == material.name)
                    cheapest = std::min(cheapest, hitsFor(block, strongest));
            }
            price += cheapest * material.quantity;
        }

        double saves = 0;
        int better = 0, sites = 0;
        for (const Site& site : world->sites) {
            const int ahead = site.continent - blueprint.continent;
            if (site.number == blueprint.site || ahead < 0 || ahead > 1) continue;
            Outfit outfit = strongest;
            double before = 1e9;
            for (const Item* old : owned) {
                if (old->type != item.type) continue;
                outfit.slot(item) = old;
                before = std::min(before, effort(site, outfit));
            }
            outfit.slot(item) = &item;
            const double gain = before - effort(site, outfit);
            ++sites;
            if (gain <= 0) continue;
            saves += gain;
            ++better;
        }
        print("{:17} {:5} {:6.0f} {:6.0f}  {} of {} sites\n", item.name, item.tool.power, price, saves,
              better, sites);
        EXPECT_GT(saves, price) << item.name;

        owned.push_back(&item);
        if (item.tool.power > strongest.slot(item)->tool.power) strongest.slot(item) = &item;
    }
}

double total(const std::vector<ContinentStats>& allStats, double ContinentStats::*amount) {
    double sum = 0;
    for (const ContinentStats& stats : allStats) sum += stats.*amount;
    return sum;
}

TEST_F(Balance, GameCanBeFinishedInEveryPlayStyle) {
    for (const auto& [style, name] : {std::pair{PlayStyle::kStraight, "Straight on"},
                                      {PlayStyle::kThorough, "With every relic, chest and recipe"},
                                      {PlayStyle::kNewcomer, "Without knowing the way"}}) {
        const auto allStats = simulateJourney(*world, style);
        print("\n{}\n{:8} {:>6} {:>6} {:>6} {:>7} {:>7} {:>6} {:>8} {:>6} {:>5}  wears\n", name, "", "energy",
              "found", "hours", "health", "found", "coins", "diamonds", "forged", "level");
        for (std::size_t i = 0; i < allStats.size(); ++i) {
            const ContinentStats& stats = allStats[i];
            print("{:8} {:6.0f} {:6.0f} {:6.1f} {:7.0f} {:7.0f} {:6.0f} {:8.0f} {:6} {:5}  {}, {}, {}\n",
                  kNames[i + 1], stats.energySpent, stats.energyFound, stats.hoursWaited, stats.healthLost,
                  stats.healthFound, stats.coinsFound, stats.diamondsFound, stats.forged, stats.level,
                  stats.outfit.pick->name, stats.outfit.weapon->name, stats.outfit.armor->name);
        }
        ASSERT_EQ(allStats.size(), 5u);  // less if the player can't reach the next continent or the end
    }
}

// Diamonds can buy energy, a faster recovery of energy, or a higher maximum. Each must make waiting shorter
// or less frequent.
TEST_F(Balance, FirstSessionIsLongAndDiamondsReduceWaiting) {
    const auto play = [&](Spending spending) {
        return simulateJourney(*world, PlayStyle::kNewcomer, spending);
    };
    const auto nothing = play(Spending::kNothing), packs = play(Spending::kEnergyPacks),
               recovery = play(Spending::kEnergyRecovery), maximum = play(Spending::kMaxEnergy);
    print("\nAll diamonds for    hours  pauses\n");
    for (const auto& [name, allStats] : {std::pair{"nothing", nothing},
                                         {"energy", packs},
                                         {"Energy Recovery", recovery},
                                         {"Max Energy", maximum}})
        print("{:17} {:7.1f} {:7.0f}\n", name, total(allStats, &ContinentStats::hoursWaited),
              total(allStats, &ContinentStats::pauses));

    EXPECT_GT(total(nothing, &ContinentStats::firstSession), 20);

    const double hoursWithPacks = total(packs, &ContinentStats::hoursWaited);
    const double hoursWithRecovery = total(recovery, &ContinentStats::hoursWaited);
    for (double hours : {hoursWithPacks, hoursWithRecovery}) {
        EXPECT_LT(hours, total(nothing, &ContinentStats::hoursWaited) * 0.7);
        EXPECT_GT(hours, 10) << "players hardly wait for energy any more";
        EXPECT_LT(hours, 20);
    }
    EXPECT_LT(std::max(hoursWithPacks, hoursWithRecovery), 2 * std::min(hoursWithPacks, hoursWithRecovery));
    EXPECT_LT(total(maximum, &ContinentStats::pauses), total(nothing, &ContinentStats::pauses) * 0.7);
    EXPECT_LT(total(nothing, &ContinentStats::hoursWaited), 30) << "without spending diamonds";
}

// The player must be able to afford all potions that they need, but must notice the price.
TEST_F(Balance, PotionsCostAReasonableFractionOfTheCoins) {
    const Product& potion = *ZBProducts::getProduct("kProductHealthPotionPack1");
    const auto allStats = simulateJourney(*world, PlayStyle::kThorough);
    const double missing =
        total(allStats, &ContinentStats::healthLost) - total(allStats, &ContinentStats::healthFound);
    const double price = missing / kPotionRecoverAmmount * potion.chargedCreditsOfType(kCreditCoins);
    const double fraction = price / total(allStats, &ContinentStats::coinsFound);
    print("\nPotions take {:.0f} % of the coins\n", fraction * 100);
    EXPECT_GT(fraction, 0.2);
    EXPECT_LT(fraction, 0.35);
}

TEST_F(Balance, EveryRelicCollectionHasAWorthwhileReward) {
    const double coinsForDiamond =
        ZBProducts::getProduct("kProductCoinPackOfHardCurrency")->purchasedCreditsOfType(kCreditCoins);
    for (const Collection& collection : world->collections) {
        const double coins =
            collection.reward.quantity * (collection.reward.name == kCreditDiamonds ? coinsForDiamond : 1);
        EXPECT_GE(coins / static_cast<double>(collection.relics.size()), 75)
            << "the collection of relic " << collection.relics.front();
    }
}

}  // namespace
