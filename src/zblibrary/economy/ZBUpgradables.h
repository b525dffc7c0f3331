// Something with levels that the player buys one after the other. Each level is one more purchase of a
// product of its own, so the levels are kept with the purchase counts, and any number of objects of one name
// agree.
#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "zblibrary/economy/UpgradableConfiguration.h"
#include "zblibrary/economy/ZBShop.h"

// Told with the upgradable's name, once by every object of that name.
inline const Notification<std::string> kZBUpgradableDidUpgradeNotification{
    "kZBUpgradableDidUpgradeNotification"};

template <class Info>
class ZBUpgradable {
public:
    using Configuration = UpgradableConfiguration<Info>;

    // The configuration is the game's table, which outlives the object.
    explicit ZBUpgradable(const Configuration& configuration)
        : configuration_(configuration),
          product_{.name = configuration.name,
                   .consumable = true,
                   .disableAnalytics = configuration.disableAnalytics} {}

    const std::string& name() const { return configuration_.name; }
    int getLevel() const { return product_.getPurchaseCount() + 1; }
    int getMaxLevel() const { return static_cast<int>(configuration_.levels.size()); }

    // Null above the highest level.
    const Info* getInfoForLevel(int level) const {
        const auto* entry = find(level);
        return entry ? &entry->info : nullptr;
    }
    const Info* getLevelInfo() const { return getInfoForLevel(getLevel()); }
    const Info* getNextLevelInfo() const { return getInfoForLevel(getLevel() + 1); }

    // Null when there is no next level or it isn't for sale in that currency.
    const CreditList* getNextLevelPrice(std::string_view currency) const {
        const auto* next = find(getLevel() + 1);
        if (!next) return nullptr;
        const auto price = next->chargeCredits.find(currency);
        return price == next->chargeCredits.end() ? nullptr : &price->second;
    }
    bool canUpgradeWithCurrency(std::string_view currency) const {
        return nextLevel(currency).canBuyProductWithCredits();
    }

    // Buys the next level through the shop, which tells how it ended; false when there is none.
    bool upgrade(std::string_view currency, const ZBShop::Offer& offer = {}) {
        if (getLevel() >= getMaxLevel()) return false;
        const Product next = nextLevel(currency);
        ZBShop::buy(&next, ZBShop::Payment::kCredits, offer);
        return true;
    }
    void resetLevel() { product_.resetPurchaseCount(); }

private:
    const UpgradableLevelConfiguration<Info>* find(int level) const {
        return level >= 1 && level <= getMaxLevel() ? &configuration_.levels[static_cast<size_t>(level - 1)]
                                                    : nullptr;
    }

    // Without a price it can't be bought with credits.
    Product nextLevel(std::string_view currency) const {
        Product next = product_;
        if (const CreditList* price = getNextLevelPrice(currency)) next.chargeCredits = *price;
        return next;
    }

    const Configuration& configuration_;
    const Product product_;
    Subscription bought_ =
        ZBNotification::listen(kNotificationDidBuy, [name = configuration_.name](auto& product) {
            if (product.name == name) ZBNotification::notify(kZBUpgradableDidUpgradeNotification, name);
        });
};
