// Items with a product of the catalogue for each of their levels: a better sword is another thing to buy.
//
//     const UpgradableItem<Sword> sword{.name = "Sword", .levels = {{"kProductSword1", {.attack = 5}},
//                                                                   {"kProductSword2", {.attack = 9}}}};
//     show(ZBUpgradableItems::getItem(sword).info.attack);
#pragma once

#include <string>
#include <vector>

#include "platform/Checked.h"
#include "zblibrary/economy/ZBProducts.h"

// `Info` is the game's own record of a level.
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
    std::string name;  // of the item
    int currentLevel;  // from 1
    int maxLevel;
    std::string product;
    Info info;
};

namespace ZBUpgradableItems {

// The highest one that was bought, whatever was skipped on the way; 1 when there is none.
template <class Info>
int getCurrentLevelForItem(const UpgradableItem<Info>& item) {
    for (size_t level = item.levels.size(); level > 1; --level) {
        const Product* product = ZBProducts::getProduct(item.levels[level - 1].product);
        if (product && product->alreadyBoughtProduct()) return static_cast<int>(level);
    }
    return 1;
}

// Asking for a level that the item doesn't have is an error.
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
