#include "game/Player/DigEquipment.h"

#include <algorithm>

std::vector<Drop> drawDrops(const BlockInfo& block, const DigEquipment& equipment, Random& random) {
    std::map<CollectibleType, std::vector<Weighted>> amounts;
    for (const BlockDrop& drop : block.drops) {
        double weight = drop.weight;
        for (const DigTool* tool : {&equipment.weapon, &equipment.armor, &equipment.pick})
            for (const BlockDrop& bonus : tool->bonusDrops)
                if (bonus.type == drop.type && bonus.amount == drop.amount) weight += bonus.weight;
        amounts[drop.type].push_back({static_cast<double>(drop.amount), weight});
    }
    std::vector<Drop> drops;
    for (auto& [type, distribution] : amounts) {
        double nothing = 100;
        for (const Weighted& amount : distribution) nothing -= amount.freq;
        distribution.push_back({0, std::max(nothing, 0.0)});
        const int amount = static_cast<int>(drawNumberFromDistribution(distribution, random).value_or(0));
        if (amount > 0) drops.push_back({type, amount});
    }
    return drops;
}
