// Items with levels, where each level is a product in ZBProducts.
//
//     const UpgradableItem<Sword> sword{.name = "Sword", .levels = {{"kProductSword1", {.attack = 5}},
//                                                                   {"kProductSword2", {.attack = 9}}}};
//     show(ZBUpgradableItems::getItem(sword).info.attack);
#pragma once

#include <string>
#include <vector>

#include "platform/Checked.h"
#include "zblibrary/economy/ZBProducts.h"

// `Info` is a struct of the game with the data of one item level, such as its attack strength.
template <class Info>
struct UpgradableItem {
    struct Level {
        std::string product;
        Info info;
    };
    std::string name;
    std::vector<Level> levels;
};

template <class Info>
struct UpgradableItemLevel {
    std::string name;
    int currentLevel;  // the first level is 1
    int maxLevel;
    std::string product;
    Info info;
};

namespace ZBUpgradableItems {

// Returns the highest level that was bought, even if lower ones were skipped; 1 if none was bought.
template <class Info>
int getCurrentLevelForItem(const UpgradableItem<Info>& item) {
    for (size_t level = item.levels.size(); level > 1; --level) {
        const Product* product = ZBProducts::getProduct(item.levels[level - 1].product);
        if (product && product->alreadyBoughtProduct()) return static_cast<int>(level);
    }
    return 1;
}

// Throws if the item doesn't have this level.
template <class Info>
UpgradableItemLevel<Info> getItemLevel(const UpgradableItem<Info>& item, int level) {
    const auto& [product, info] = checkedAt(item.levels, level, 1, item.name + ": level");
    return {item.name, level, static_cast<int>(item.levels.size()), product, info};
}

template <class Info>
UpgradableItemLevel<Info> getItem(const UpgradableItem<Info>& item) {
    return getItemLevel(item, getCurrentLevelForItem(item));
}

}  // namespace ZBUpgradableItems
