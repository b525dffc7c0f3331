// Interface for app stores, which sell products for real money. stores/StoreAdapterFactory.h chooses the
// store of a build.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "platform/Callback.h"

// A product in the store's list, in the player's language and currency.
struct OnlineProduct {
    std::string productIdentifier;
    std::string title;
    std::string description;
    std::string price;
    std::string localizedPrice;  // price with the currency, such as "$0.99"

    // Only set by Google's store: 990000 and "EUR" mean 0.99 euros.
    std::int64_t priceAmountMicros = 0;
    std::string priceCurrencyCode{};
};

struct Transaction {
    enum class State { kPurchased, kRestored, kFailed, kCancelled, kConsumed, kOther };
    State state;  // kOther: only `finishTransaction` is called, unless `isError` is true
    std::string productIdentifier;
    std::string errorString{};  // text for the player if `state` is kFailed
    int errorType = 0;          // error code of Google's billing
    bool isError = false;       // the purchase has failed; ignored for kPurchased and kRestored

    // Unique identifier of this purchase, if the store has one. If the store reports a delivered purchase
    // again, ZBShop recognises the purchase by its token.
    std::string purchaseToken{};
};

inline constexpr double kStoreTimeout = 90'000;  // ms to wait for a response of the store

class StoreAdapter {
public:
    using TransactionListener = Callback<void(const Transaction&)>;
    using ProductsListener = Callback<void(const std::vector<OnlineProduct>&)>;

    virtual ~StoreAdapter() = default;

    virtual bool canMakePurchases() const = 0;

    // Connects to the store. Called again if the player wants to buy or restore something while
    // `canMakePurchases` returns false.
    virtual void init(TransactionListener listener) = 0;
    virtual void loadProducts(const std::vector<std::string>& productIds, ProductsListener listener) = 0;
    // Must return before the transaction listener is called with the result.
    virtual void purchase(const std::string& productId) = 0;

    // Reports earlier purchases to the transaction listener again, and then calls `onEnd`. Some stores can't
    // detect the end and never call it.
    virtual void restore(Callback<void()> onEnd) = 0;

    // Confirms that the transaction was handled. Until then, the store reports it again.
    virtual void finishTransaction(const Transaction&) {}

    // Called after the delivery of a consumable product. Returns true if the store will report kConsumed.
    virtual bool consumePurchase(const std::string& /*productId*/) { return false; }
};
