#include "game/balance/Journey.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>
#include <queue>
#include <set>

#include "game/Configs/ChestRewardConfig.h"
#include "game/Configs/Collectibles.h"
#include "game/Configs/CreditsConfig.h"
#include "game/Configs/LevelsConfig.h"
#include "game/Configs/UpgradableConfig.h"
#include "zblibrary/economy/ZBProducts.h"

namespace {

using enum CollectionObject::Type;
using enum Blueprint::CraftType;

constexpr double kUnreachable = std::numeric_limits<double>::infinity();

// Energy spent and coins found on the way to each site, if the player follows the ripples on the map.
constexpr double kMapEnergyPerSite = 8;
constexpr double kMapCoinsPerSite = 5;

constexpr double kSecondsPerHit = 1.7;
constexpr int kLastTutorialSite = 2;  // energy is free until the end of this site

struct Player {
    std::map<std::string, double, std::less<>> credits;
    Outfit outfit;
    double experience = 0;
    int level = 1;
    Spending spending;
    int recoveryLevel = 1;
    int maxEnergyLevel = 1;
    bool isInTutorial = false;
    double energySpentInTotal = 0;  // on the whole journey, tutorial included
    double energySpentBefore = 0;   // energySpentInTotal at the last waitForEnergy
    bool hasWaited = false;
    std::set<int> blueprints;  // found, but not forged yet
    std::set<int> relics;      // found; removed when their collection is rewarded
    ContinentStats stats;
    // Only used to look up the experience for each level. Gains are counted above, because the manager would
    // save them.
    ZBPlayerLevelManager levels{playerLevels()};

    void grant(std::string_view credit, double amount) {
        credits[std::string(credit)] += amount;
        if (credit == kCreditCoins) stats.coinsFound += amount;
        if (credit == kCreditDiamonds) stats.diamondsFound += amount;
        if (credit == kCreditPotion) stats.healthFound += amount * kPotionRecoverAmmount;
    }

    void gainExperience(double amount) {
        experience += amount;
        while (experience >= levels.getExperienceForLevel(level + 1)) {
            const CreditEntry reward = levelReward(++level);
            grant(reward.name, reward.quantity);
        }
    }

    void spendEnergy(double energy) {
        stats.energySpent += energy;
        if (!isInTutorial) credits[std::string(kCreditEnergy)] -= energy;
        energySpentInTotal += energy;
    }

    bool pay(double diamonds) {
        double& diamondsOwned = credits[std::string(kCreditDiamonds)];
        if (diamondsOwned < diamonds) return false;
        diamondsOwned -= diamonds;
        return true;
    }

    // Returns the value of the upgrade. If `buysUpgrades`, first buys all levels that the player can pay for.
    double upgrade(std::string_view track, int& currentLevel, bool buysUpgrades) {
        const auto& upgradeLevels = diamondUpgradable(track).levels;
        while (buysUpgrades && currentLevel < std::ssize(upgradeLevels) &&
               pay(upgradeLevels[currentLevel].chargeCredits.at(std::string(kCreditDiamonds))[0].quantity))
            ++currentLevel;
        return upgradeLevels[currentLevel - 1].info.value;
    }

    void waitForEnergy() {
        const double secondsPerEnergy =
            upgrade(kUpgradableEnergyTime, recoveryLevel, spending == Spending::kEnergyRecovery);
        const double maxEnergy =
            upgrade(kUpgradableEnergyAmount, maxEnergyLevel, spending == Spending::kMaxEnergy);
        double& energy = credits[std::string(kCreditEnergy)];
        const double playedSeconds = (energySpentInTotal - energySpentBefore) * kSecondsPerHit;
        if (energy < 0) energy += playedSeconds / secondsPerEnergy;  // recovered while digging
        energySpentBefore = energySpentInTotal;
        const Product& pack = *ZBProducts::getProduct("kProductEnergyPack3");
        while (spending == Spending::kEnergyPacks && energy < 0 &&
               pay(pack.chargedCreditsOfType(kCreditDiamonds)))
            energy += pack.purchasedCreditsOfType(kCreditEnergy);
        if (energy >= 0) return;
        if (!hasWaited) stats.firstSession = (energySpentInTotal + energy) * kSecondsPerHit / 60;
        hasWaited = true;
        stats.hoursWaited -= energy * secondsPerEnergy / 3600;
        stats.pauses -= energy / maxEnergy;
        energy = 0;
    }
};

// The current state of a dig site.
class Dig {
public:
    explicit Dig(const Site& site) : site_(site), cells_(site.cells) {}

    struct Target {
        int cell = -1;               // -1 if no cell was found
        double hits = kUnreachable;  // to destroy the cell and everything on the way to it
    };
    // Returns the cell with the fewest hits that `wanted` accepts.
    Target find(const Outfit& outfit, const std::function<bool(int cell)>& wanted);
    void digTo(int cell, Player& player);

    // Digs the blocks that need the fewest hits first, until all relics and blueprints are found.
    void digInAllDirections(Player& player);

    BlockType block(int cell) const { return cells_[cell]; }
    const HiddenObject* hiddenObjectAt(int cell) const {
        const auto found = std::ranges::find(site_.hiddenObjects, cell, &HiddenObject::cell);
        return found == site_.hiddenObjects.end() || !canBeHit(cell) ? nullptr : &*found;
    }

private:
    bool canBeHit(int cell) const {
        const BlockInfo* info = blockInfo(cells_[cell]);
        return info && info->maxHP > 0;
    }
    // Returns the enemies around a cell. They lock the cell, so they must be destroyed first.
    std::vector<int> adjacentEnemies(int cell) const {
        std::vector<int> adjacentEnemies;
        for (int near : site_.around(cell)) {
            if (canBeHit(near) && blockInfo(cells_[near])->isEnemy()) adjacentEnemies.push_back(near);
        }
        return adjacentEnemies;
    }
    void findPaths(const Outfit& outfit);
    void destroy(int cell, Player& player);

    const Site& site_;
    std::vector<BlockType> cells_;
    std::vector<double> pathHits_;  // hits from the nearest open cell, including the cell itself
    std::vector<int> previousCell_;
    bool hasPaths_ = false;
    Outfit pathsOutfit_;
};

void Dig::findPaths(const Outfit& outfit) {
    if (hasPaths_ && outfit.pick == pathsOutfit_.pick && outfit.weapon == pathsOutfit_.weapon) return;
    hasPaths_ = true;
    pathsOutfit_ = outfit;
    pathHits_.assign(cells_.size(), kUnreachable);
    previousCell_.assign(cells_.size(), -1);
    // A block needs its own hits and those for the enemies around it, which lock it.
    std::map<BlockType, double> hitsForBlock;
    std::vector<double> hitsToBreak(cells_.size(), 0);
    for (int cell = 0; cell < std::ssize(cells_); ++cell) {
        if (!canBeHit(cell)) continue;
        const BlockType block = cells_[cell];
        if (!hitsForBlock.contains(block)) hitsForBlock[block] = hitsFor(block, outfit);
        hitsToBreak[cell] += hitsForBlock[block];
        if (!blockInfo(block)->isEnemy()) continue;
        for (int near : site_.around(cell)) hitsToBreak[near] += hitsForBlock[block];
    }
    using Step = std::pair<double, int>;
    std::priority_queue<Step, std::vector<Step>, std::greater<>> steps;
    for (int cell = 0; cell < std::ssize(cells_); ++cell) {
        if (cells_[cell] != kBlock2TypeEmpty && cells_[cell] != kBlock2TypeEntrance) continue;
        pathHits_[cell] = 0;
        steps.push({0, cell});
    }
    while (!steps.empty()) {
        const auto [hits, cell] = steps.top();
        steps.pop();
        if (hits > pathHits_[cell]) continue;
        for (int next : site_.sides(cell)) {
            if (!canBeHit(next)) continue;
            const double total = hits + hitsToBreak[next];
            if (total >= pathHits_[next]) continue;
            pathHits_[next] = total;
            previousCell_[next] = cell;
            steps.push({total, next});
        }
    }
}

Dig::Target Dig::find(const Outfit& outfit, const std::function<bool(int)>& wanted) {
    findPaths(outfit);
    Target best;
    for (int cell = 0; cell < std::ssize(cells_); ++cell) {
        if (canBeHit(cell) && pathHits_[cell] < best.hits && wanted(cell)) best = {cell, pathHits_[cell]};
    }
    return best;
}

void Dig::digTo(int cell, Player& player) {
    std::vector<int> path;
    for (int step = cell; canBeHit(step); step = previousCell_[step]) path.push_back(step);
    for (auto step = path.rbegin(); step != path.rend(); ++step) {
        for (int enemy : adjacentEnemies(*step)) destroy(enemy, player);
        if (canBeHit(*step)) destroy(*step, player);
    }
    hasPaths_ = false;
}

void Dig::digInAllDirections(Player& player) {
    findPaths(player.outfit);
    std::vector<int> order;
    for (int cell = 0; cell < std::ssize(cells_); ++cell) {
        if (canBeHit(cell) && pathHits_[cell] < kUnreachable) order.push_back(cell);
    }
    std::ranges::stable_sort(order, {}, [&](int cell) { return pathHits_[cell]; });
    const auto isMissing = [&](const HiddenObject& object) {
        return object.type != kChest && canBeHit(object.cell);
    };
    for (int cell : order) {
        if (std::ranges::none_of(site_.hiddenObjects, isMissing)) break;
        digTo(cell, player);
    }
}

void Dig::destroy(int cell, Player& player) {
    const BlockType block = cells_[cell];
    player.spendEnergy(hitsFor(block, player.outfit));
    player.stats.healthLost += healthLostTo(block, player.outfit);

    const HiddenObject* hidden = hiddenObjectAt(cell);
    cells_[cell] = kBlock2TypeEmpty;
    if (hidden) {
        if (hidden->type == kBlueprint) player.blueprints.insert(std::stoi(hidden->content));
        if (hidden->type == kRelic) player.relics.insert(std::stoi(hidden->content));
        if (hidden->type == kChest) {
            const ChestReward& reward = *chestReward(hidden->content);
            player.grant(reward.credit, reward.amount);
        }
        return;
    }
    auto drops = dropsOf(block, player.outfit);
    for (const CollectibleInfo& info : kCollectibles) {
        if (!info.credit.empty()) player.grant(info.credit, drops[info.type]);
    }
    const double energy = drops[kCollectibleTypeEnergy] * kEnergyForItem;
    player.stats.energyFound += energy;
    player.grant(kCreditEnergy, energy);
    player.grant(kCreditCoins, drops[kCollectibleTypeCoin] * kCoinForItem);
    player.stats.healthFound += drops[kCollectibleTypeHeart] * kLifeForItem;
    player.gainExperience(drops[kCollectibleTypeExp] * kExperienceForItem);
}

class Traveller {
public:
    Traveller(const World& world, PlayStyle style, Spending spending)
        : world_(world), style_(style), player_{.spending = spending} {
        player_.credits.insert(startingCredits().begin(), startingCredits().end());
        player_.credits[std::string(kCreditDiamonds)] = 0;  // spent in the tutorial, to finish two crafts
        player_.outfit = world.firstOutfit();
    }

    // Digs and forges on this continent. Returns false if the player can't forge the balloon for the next
    // continent, or the Rescue Machine on the last one.
    bool visit(int continent) {
        player_.stats = {};
        for (const Site& site : world_.sites) {
            if (site.continent != continent) continue;
            player_.isInTutorial = site.number <= kLastTutorialSite;
            player_.spendEnergy(kMapEnergyPerSite);
            player_.grant(kCreditCoins, kMapCoinsPerSite);
            search(digs_.emplace_back(site));
            claimRewards();
            forge([&](const Forgeable&) { return false; });
            player_.waitForEnergy();
        }
        forge([&](const Forgeable& blueprint) {
            if (style_ == PlayStyle::kThorough || blueprint.craftType != kEquip) return true;
            if (style_ == PlayStyle::kNewcomer) return false;
            const Item& item = world_.items.at(blueprint.equipId);
            return item.tool.power > player_.outfit.slot(item)->tool.power;
        });
        player_.waitForEnergy();
        player_.stats.level = player_.level;
        player_.stats.outfit = player_.outfit;
        return lastFinishedContinent_ == continent;
    }
    const ContinentStats& stats() const { return player_.stats; }

private:
    void search(Dig& dig) {
        if (style_ == PlayStyle::kNewcomer) return dig.digInAllDirections(player_);
        while (true) {
            const auto target = dig.find(player_.outfit, [&](int cell) {
                const HiddenObject* object = dig.hiddenObjectAt(cell);
                return object && (style_ == PlayStyle::kThorough || object->type == kBlueprint);
            });
            if (target.cell < 0) return;
            dig.digTo(target.cell, player_);
        }
    }

    void claimRewards() {
        for (const Collection& collection : world_.collections) {
            const auto found = [&](int relic) { return player_.relics.contains(relic); };
            if (!std::ranges::all_of(collection.relics, found)) continue;
            player_.grant(collection.reward.name, collection.reward.quantity);
            for (int relic : collection.relics) player_.relics.erase(relic);
        }
    }

    // Forges all found blueprints that the player can pay for. For `wanted` ones, first digs for the missing
    // level and materials in all sites visited so far.
    void forge(const std::function<bool(const Forgeable&)>& wanted) {
        for (const Forgeable& blueprint : world_.blueprints) {
            if (!player_.blueprints.contains(blueprint.id)) continue;
            if (wanted(blueprint)) gatherFor(blueprint);
            if (!affordable(blueprint)) continue;
            for (const CreditEntry& price : *blueprint.recipe->chargeCredits) {
                player_.credits[price.name] -= price.quantity;
            }
            player_.blueprints.erase(blueprint.id);
            ++player_.stats.forged;
            if (blueprint.craftType == kEquip) {
                const Item& item = world_.items.at(blueprint.equipId);
                const Item*& worn = player_.outfit.slot(item);
                if (item.tool.power > worn->tool.power) worn = &item;
            } else {
                lastFinishedContinent_ = std::max(
                    lastFinishedContinent_, blueprint.craftType == kBalloon ? blueprint.equipId - 1 : 5);
            }
        }
    }

    void gatherFor(const Forgeable& blueprint) {
        digUntil([&] { return player_.level >= blueprint.minLevel; },
                 [](const Dig& dig, int cell) { return blockInfo(dig.block(cell))->isEnemy(); });
        for (const CreditEntry& price : *blueprint.recipe->chargeCredits) {
            const auto yieldsMaterial = [&](const Dig& dig, int cell) {
                if (const HiddenObject* object = dig.hiddenObjectAt(cell)) {
                    return object->type == kChest && chestReward(object->content)->credit == price.name;
                }
                return materialOf(dig.block(cell)) == price.name;
            };
            digUntil([&] { return player_.credits[price.name] >= price.quantity; }, yieldsMaterial);
        }
    }

    // Digs to the `wanted` cell with the fewest hits in all sites visited so far, and repeats this until it's
    // `enough` or no such cell is left.
    void digUntil(const std::function<bool()>& enough,
                  const std::function<bool(const Dig&, int cell)>& wanted) {
        if (enough()) return;
        const auto find = [&](Dig& dig) {
            return dig.find(player_.outfit, [&](int cell) { return wanted(dig, cell); });
        };
        std::vector<Dig::Target> targets;
        for (Dig& dig : digs_) targets.push_back(find(dig));
        while (!enough()) {
            const auto nearest = std::ranges::min_element(targets, {}, &Dig::Target::hits);
            if (nearest->cell < 0) return;
            Dig& dig = digs_[nearest - targets.begin()];
            dig.digTo(nearest->cell, player_);
            *nearest = find(dig);
        }
    }

    bool affordable(const Forgeable& blueprint) const {
        return player_.level >= blueprint.minLevel &&
               std::ranges::all_of(*blueprint.recipe->chargeCredits, [&](const CreditEntry& price) {
                   return player_.credits.find(price.name)->second >= price.quantity;
               });
    }

    const World& world_;
    PlayStyle style_;
    Player player_;
    std::vector<Dig> digs_;
    int lastFinishedContinent_ = 0;
};

}  // namespace

std::vector<ContinentStats> simulateJourney(const World& world, PlayStyle style, Spending spending) {
    Traveller traveller(world, style, spending);
    std::vector<ContinentStats> allStats;
    for (int continent = 1; continent <= 5; ++continent) {
        const bool isFinished = traveller.visit(continent);
        if (!isFinished) break;
        allStats.push_back(traveller.stats());
    }
    return allStats;
}
