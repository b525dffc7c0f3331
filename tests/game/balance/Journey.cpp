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

// Over the continent map, for a player who follows the ripples.
constexpr double kFlightsToASite = 8;
constexpr double kCoinsAtASite = 5;

constexpr double kSecondsForAHit = 1.7;
constexpr int kLastFreeSite = 2;  // the tutorial takes no energy

struct Player {
    std::map<std::string, double, std::less<>> credits;
    Outfit outfit;
    double experience = 0;
    int level = 1;
    Spending spending;
    int recoveryLevel = 1;
    int maxEnergyLevel = 1;
    bool isLearning = false;
    double spent = 0;        // energy, on the whole journey
    double spentBefore = 0;  // until he last looked at the meter
    bool hasWaited = false;
    std::set<int> blueprints;  // found and not yet forged
    std::set<int> relics;
    Stay stay;
    ZBPlayerLevelManager levels{playerLevels()};  // only for its thresholds: it would save every gain

    void grant(std::string_view credit, double amount) {
        credits[std::string(credit)] += amount;
        if (credit == kCreditCoins) stay.coinsFound += amount;
        if (credit == kCreditDiamonds) stay.diamondsFound += amount;
        if (credit == kCreditPotion) stay.healthFound += amount * kPotionRecoverAmmount;
    }

    void learn(double amount) {
        experience += amount;
        while (experience >= levels.getExperienceForLevel(level + 1)) {
            const CreditEntry reward = levelReward(++level);
            grant(reward.name, reward.quantity);
        }
    }

    void spendEnergy(double energy) {
        stay.energySpent += energy;
        if (!isLearning) credits[std::string(kCreditEnergy)] -= energy;
        spent += energy;
    }

    bool pay(double diamonds) {
        double& purse = credits[std::string(kCreditDiamonds)];
        if (purse < diamonds) return false;
        purse -= diamonds;
        return true;
    }

    // The value of the level that he has, after he has bought what he could if he `wants` it.
    double upgrade(std::string_view track, int& reached, bool wants) {
        const auto& steps = diamondUpgradable(track).levels;
        while (wants && reached < std::ssize(steps) &&
               pay(steps[reached].chargeCredits.at(std::string(kCreditDiamonds))[0].quantity))
            ++reached;
        return steps[reached - 1].info.value;
    }

    void waitForEnergy() {
        const double seconds =
            upgrade(kUpgradableEnergyTime, recoveryLevel, spending == Spending::kEnergyRecovery);
        const double meter =
            upgrade(kUpgradableEnergyAmount, maxEnergyLevel, spending == Spending::kMaxEnergy);
        double& energy = credits[std::string(kCreditEnergy)];
        const double played = (spent - spentBefore) * kSecondsForAHit;
        if (energy < 0) energy += played / seconds;  // it came back meanwhile
        spentBefore = spent;
        const Product& pack = *ZBProducts::getProduct("kProductEnergyPack3");
        while (spending == Spending::kEnergyPacks && energy < 0 &&
               pay(pack.chargedCreditsOfType(kCreditDiamonds)))
            energy += pack.purchasedCreditsOfType(kCreditEnergy);
        if (energy >= 0) return;
        if (!hasWaited) stay.firstSession = (spent + energy) * kSecondsForAHit / 60;
        hasWaited = true;
        stay.hoursWaited -= energy * seconds / 3600;
        stay.pauses -= energy / meter;
        energy = 0;
    }
};

// A dig site as far as it is dug.
class Dig {
public:
    explicit Dig(const Site& site) : site_(site), cells_(site.cells) {}

    // The cheapest cell that `wanted` accepts, with all that must be broken on the way; -1 when there is
    // none.
    struct Way {
        int cell = -1;
        double hits = kUnreachable;
    };
    Way find(const Outfit& outfit, const std::function<bool(int cell)>& wanted);
    void digTo(int cell, Player& player);

    // All that lies nearest to the door, until every relic and blueprint is found.
    void digAround(Player& player);

    BlockType block(int cell) const { return cells_[cell]; }
    const Find* findAt(int cell) const {
        const auto found = std::ranges::find(site_.finds, cell, &Find::cell);
        return found == site_.finds.end() || !standing(cell) ? nullptr : &*found;
    }

private:
    bool standing(int cell) const {
        const BlockInfo* info = blockInfo(cells_[cell]);
        return info && info->maxHP > 0;
    }
    // An enemy locks the blocks around it.
    std::vector<int> guards(int cell) const {
        std::vector<int> guards;
        for (int near : site_.around(cell)) {
            if (standing(near) && blockInfo(cells_[near])->isEnemy()) guards.push_back(near);
        }
        return guards;
    }
    void survey(const Outfit& outfit);
    void strike(int cell, Player& player);

    const Site& site_;
    std::vector<BlockType> cells_;
    std::vector<double> hits_;  // to each cell from what is open
    std::vector<int> from_;
    bool surveyed_ = false;
    Outfit surveyedWith_;
};

void Dig::survey(const Outfit& outfit) {
    if (surveyed_ && outfit.pick == surveyedWith_.pick && outfit.weapon == surveyedWith_.weapon) return;
    surveyed_ = true;
    surveyedWith_ = outfit;
    hits_.assign(cells_.size(), kUnreachable);
    from_.assign(cells_.size(), -1);
    // A block takes its own hits and those for the enemies around it.
    std::map<BlockType, double> hitsForBlock;
    std::vector<double> toBreak(cells_.size(), 0);
    for (int cell = 0; cell < std::ssize(cells_); ++cell) {
        if (!standing(cell)) continue;
        const BlockType block = cells_[cell];
        if (!hitsForBlock.contains(block)) hitsForBlock[block] = hitsFor(block, outfit);
        toBreak[cell] += hitsForBlock[block];
        if (!blockInfo(block)->isEnemy()) continue;
        for (int near : site_.around(cell)) toBreak[near] += hitsForBlock[block];
    }
    using Step = std::pair<double, int>;
    std::priority_queue<Step, std::vector<Step>, std::greater<>> steps;
    for (int cell = 0; cell < std::ssize(cells_); ++cell) {
        if (cells_[cell] != kBlock2TypeEmpty && cells_[cell] != kBlock2TypeEntrance) continue;
        hits_[cell] = 0;
        steps.push({0, cell});
    }
    while (!steps.empty()) {
        const auto [hits, cell] = steps.top();
        steps.pop();
        if (hits > hits_[cell]) continue;
        for (int next : site_.sides(cell)) {
            if (!standing(next)) continue;
            const double total = hits + toBreak[next];
            if (total >= hits_[next]) continue;
            hits_[next] = total;
            from_[next] = cell;
            steps.push({total, next});
        }
    }
}

Dig::Way Dig::find(const Outfit& outfit, const std::function<bool(int)>& wanted) {
    survey(outfit);
    Way best;
    for (int cell = 0; cell < std::ssize(cells_); ++cell) {
        if (standing(cell) && hits_[cell] < best.hits && wanted(cell)) best = {cell, hits_[cell]};
    }
    return best;
}

void Dig::digTo(int cell, Player& player) {
    std::vector<int> way;
    for (int step = cell; standing(step); step = from_[step]) way.push_back(step);
    for (auto step = way.rbegin(); step != way.rend(); ++step) {
        for (int guard : guards(*step)) strike(guard, player);
        if (standing(*step)) strike(*step, player);
    }
    surveyed_ = false;
}

void Dig::digAround(Player& player) {
    survey(player.outfit);
    std::vector<int> order;
    for (int cell = 0; cell < std::ssize(cells_); ++cell) {
        if (standing(cell) && hits_[cell] < kUnreachable) order.push_back(cell);
    }
    std::ranges::stable_sort(order, {}, [&](int cell) { return hits_[cell]; });
    const auto isMissing = [&](const Find& find) { return find.type != kChest && standing(find.cell); };
    for (int cell : order) {
        if (std::ranges::none_of(site_.finds, isMissing)) break;
        digTo(cell, player);
    }
}

void Dig::strike(int cell, Player& player) {
    const BlockType block = cells_[cell];
    player.spendEnergy(hitsFor(block, player.outfit));
    player.stay.healthLost += healthLostTo(block, player.outfit);

    const Find* hidden = findAt(cell);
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
    player.stay.energyFound += energy;
    player.grant(kCreditEnergy, energy);
    player.grant(kCreditCoins, drops[kCollectibleTypeCoin] * kCoinForItem);
    player.stay.healthFound += drops[kCollectibleTypeHeart] * kLifeForItem;
    player.learn(drops[kCollectibleTypeExp] * kExperienceForItem);
}

class Traveller {
public:
    Traveller(const World& world, Manner manner, Spending spending)
        : world_(world), manner_(manner), player_{.spending = spending} {
        player_.credits.insert(startingCredits().begin(), startingCredits().end());
        player_.credits[std::string(kCreditDiamonds)] = 0;  // the tutorial's two hurries
        player_.outfit = world.firstOutfit();
    }

    // False when he can't pay for the way to the next continent.
    bool visit(int continent) {
        player_.stay = {};
        for (const Site& site : world_.sites) {
            if (site.continent != continent) continue;
            player_.isLearning = site.number <= kLastFreeSite;
            player_.spendEnergy(kFlightsToASite);
            player_.grant(kCreditCoins, kCoinsAtASite);
            search(digs_.emplace_back(site));
            claimRewards();
            forge([&](const Forgeable&) { return false; });
            player_.waitForEnergy();
        }
        forge([&](const Forgeable& blueprint) {
            if (manner_ == Manner::kThorough || blueprint.craftType != kEquip) return true;
            if (manner_ == Manner::kNewcomer) return false;
            const Item& item = world_.items.at(blueprint.equipId);
            return item.tool.power > player_.outfit.slot(item)->tool.power;
        });
        player_.waitForEnergy();
        player_.stay.level = player_.level;
        player_.stay.outfit = player_.outfit;
        return wayOpenedFrom_ == continent;
    }
    const Stay& stay() const { return player_.stay; }

private:
    void search(Dig& dig) {
        if (manner_ == Manner::kNewcomer) return dig.digAround(player_);
        while (true) {
            const auto way = dig.find(player_.outfit, [&](int cell) {
                const Find* find = dig.findAt(cell);
                return find && (manner_ == Manner::kThorough || find->type == kBlueprint);
            });
            if (way.cell < 0) return;
            dig.digTo(way.cell, player_);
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

    // Forges what he can; for what is `wanted` he digs up what is missing, wherever it is nearest.
    void forge(const std::function<bool(const Forgeable&)>& wanted) {
        for (const Forgeable& blueprint : world_.blueprints) {
            if (!player_.blueprints.contains(blueprint.id)) continue;
            if (wanted(blueprint)) gatherFor(blueprint);
            if (!affordable(blueprint)) continue;
            for (const CreditEntry& price : *blueprint.recipe->chargeCredits) {
                player_.credits[price.name] -= price.quantity;
            }
            player_.blueprints.erase(blueprint.id);
            ++player_.stay.forged;
            if (blueprint.craftType == kEquip) {
                const Item& item = world_.items.at(blueprint.equipId);
                const Item*& worn = player_.outfit.slot(item);
                if (item.tool.power > worn->tool.power) worn = &item;
            } else {
                wayOpenedFrom_ =
                    std::max(wayOpenedFrom_, blueprint.craftType == kBalloon ? blueprint.equipId - 1 : 5);
            }
        }
    }

    void gatherFor(const Forgeable& blueprint) {
        digUntil([&] { return player_.level >= blueprint.minLevel; },
                 [](const Dig& dig, int cell) { return blockInfo(dig.block(cell))->isEnemy(); });
        for (const CreditEntry& price : *blueprint.recipe->chargeCredits) {
            const auto holdsIt = [&](const Dig& dig, int cell) {
                if (const Find* find = dig.findAt(cell)) {
                    return find->type == kChest && chestReward(find->content)->credit == price.name;
                }
                return materialOf(dig.block(cell)) == price.name;
            };
            digUntil([&] { return player_.credits[price.name] >= price.quantity; }, holdsIt);
        }
    }

    // Goes to the nearest such cell of all open sites, again and again.
    void digUntil(const std::function<bool()>& enough,
                  const std::function<bool(const Dig&, int cell)>& wanted) {
        if (enough()) return;
        const auto find = [&](Dig& dig) {
            return dig.find(player_.outfit, [&](int cell) { return wanted(dig, cell); });
        };
        std::vector<Dig::Way> ways;
        for (Dig& dig : digs_) ways.push_back(find(dig));
        while (!enough()) {
            const auto nearest = std::ranges::min_element(ways, {}, &Dig::Way::hits);
            if (nearest->cell < 0) return;
            Dig& dig = digs_[nearest - ways.begin()];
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
    Manner manner_;
    Player player_;
    std::vector<Dig> digs_;
    int wayOpenedFrom_ = 0;
};

}  // namespace

std::vector<Stay> travel(const World& world, Manner manner, Spending spending) {
    Traveller traveller(world, manner, spending);
    std::vector<Stay> stays;
    for (int continent = 1; continent <= 5; ++continent) {
        const bool wentOn = traveller.visit(continent);
        if (!wentOn) break;
        stays.push_back(traveller.stay());
    }
    return stays;
}
