#include "game/Player/DigEquipment.h"

#include <algorithm>

std::map<CollectibleType, std::vector<Weighted>> dropChances(const BlockInfo& block,
                                                             const DigEquipment& equipment) {
    std::map<CollectibleType, std::vector<Weighted>> chances;
    for (const BlockDrop& drop : block.drops) {
        double weight = drop.weight;
        for (const DigTool* tool : {&equipment.weapon, &equipment.armor, &equipment.pick})
            for (const BlockDrop& bonus : tool->bonusDrops)
                if (bonus.type == drop.type && bonus.amount == drop.amount) weight += bonus.weight;
        chances[drop.type].push_back({static_cast<double>(drop.amount), weight});
    }
    for (auto& [type, amounts] : chances) {
        double nothing = 100;
        for (const Weighted& amount : amounts) nothing -= amount.freq;
        amounts.push_back({0, std::max(nothing, 0.0)});
    }
    return chances;
}

std::vector<Drop> rollDrops(const BlockInfo& block, const DigEquipment& equipment, Random& random) {
    std::vector<Drop> drops;
    for (const auto& [type, amounts] : dropChances(block, equipment)) {
        const int amount = static_cast<int>(drawNumberFromDistribution(amounts, random).value_or(0));
        if (amount > 0) drops.push_back({type, amount});
    }
    return drops;
}
