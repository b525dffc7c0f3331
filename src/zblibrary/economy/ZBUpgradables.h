// An upgrade whose levels the player buys one after the other. Each new level is a purchase of the same
// product, which has the name of the upgrade. The level is 1 plus the saved number of these purchases. So all
// objects with the same name have the same level.
#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "platform/Errors.h"
#include "zblibrary/economy/UpgradableConfiguration.h"
#include "zblibrary/economy/ZBShop.h"

// The payload is the name of the upgrade. If several objects have this name, each of them sends the
// notification.
inline const Notification<std::string> kZBUpgradableDidUpgradeNotification{
    "kZBUpgradableDidUpgradeNotification"};

template <class Info>
class ZBUpgradable {
public:
    using Configuration = UpgradableConfiguration<Info>;

    // `configuration` must outlive the object.
    explicit ZBUpgradable(const Configuration& configuration)
        : configuration_(configuration),
          product_{.name = configuration.name,
                   .consumable = true,
                   .disableAnalytics = configuration.disableAnalytics} {}
    explicit ZBUpgradable(const Configuration&&) = delete;  // a temporary would be destroyed too early

    const std::string& name() const { return configuration_.name; }
    // Returns the player's level. If the purchase count is invalid, such as -5, returns the nearest level.
    int getLevel() const {
        return std::clamp(product_.getPurchaseCount(), 0, std::max(getMaxLevel() - 1, 0)) + 1;
    }
    int getMaxLevel() const {
        return configuration_.maxLevel > 0 ? configuration_.maxLevel
                                           : static_cast<int>(configuration_.levels.size());
    }

    // `maxLevel` may allow more levels than `levels` contains. Without `allInfo`, the additional levels
    // have a default `Info`.
    std::optional<Info> getInfoForLevel(int level) const {
        if (!exists(level)) return std::nullopt;
        if (configuration_.allInfo) return configuration_.allInfo(level);
        const auto* entry = find(level);
        return entry ? entry->info : Info{};
    }
    std::optional<Info> getLevelInfo() const { return getInfoForLevel(getLevel()); }
    std::optional<Info> getNextLevelInfo() const { return getInfoForLevel(getLevel() + 1); }

    std::optional<CreditList> getPriceForLevel(int level, std::string_view currency) const {
        if (!exists(level)) return std::nullopt;
        if (configuration_.allChargeCredits) return configuration_.allChargeCredits(level, currency);
        const auto* entry = find(level);
        if (!entry) return std::nullopt;
        const auto price = entry->chargeCredits.find(currency);
        return price == entry->chargeCredits.end() ? std::nullopt : std::optional(price->second);
    }
    std::optional<CreditList> getNextLevelPrice(std::string_view currency) const {
        return getPriceForLevel(getLevel() + 1, currency);
    }
    bool canUpgradeWithCurrency(std::string_view currency) const {
        return nextLevel(currency).canBuyProductWithCredits();
    }

    // Buys the next level in ZBShop, which announces the outcome. Returns false if there is no next level.
    bool upgrade(std::string_view currency, const ZBShop::BuyOptions& options = {}) {
        if (getLevel() >= getMaxLevel()) return false;
        const Product next = nextLevel(currency);
        if (!next.chargeCredits) Errors::warn(fmt::format("{} isn't for sale in {}", name(), currency));
        ZBShop::buy(&next, ZBShop::Payment::kCredits, options);
        return true;
    }
    void resetLevel() { product_.resetPurchaseCount(); }

private:
    bool exists(int level) const { return level >= 1 && level <= getMaxLevel(); }
    const UpgradableLevelConfiguration<Info>* find(int level) const {
        const auto index = static_cast<size_t>(level - 1);
        return index < configuration_.levels.size() ? &configuration_.levels[index] : nullptr;
    }

    // Returns the product to buy for the next level. It can't be bought if it has no price in this currency.
    Product nextLevel(std::string_view currency) const {
        Product next = product_;
        next.chargeCredits = getNextLevelPrice(currency);
        return next;
    }

    const Configuration& configuration_;
    const Product product_;
    Subscription purchaseSubscription_ =
        ZBNotification::listen(kNotificationDidBuy, [name = configuration_.name](auto& product) {
            if (product.name == name) ZBNotification::announce(kZBUpgradableDidUpgradeNotification, name);
        });
};
