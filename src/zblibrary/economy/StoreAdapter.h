// One shape for every store that sells products for real money. A build serves one of them: see
// stores/StoreOfBuild.h.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "platform/Callback.h"

// As the store lists it, in the player's language and currency.
struct OnlineProduct {
    std::string productIdentifier;
    std::string title;
    std::string description;
    std::string price;
    std::string localizedPrice;  // what to show

    // Of Google's store: the price in millionths of a unit, such as 990000 and "EUR".
    std::int64_t priceAmountMicros = 0;
    std::string priceCurrencyCode{};
};

struct Transaction {
    enum class State { kPurchased, kRestored, kFailed, kCancelled, kConsumed, kOther };
    State state;  // nothing follows from kOther
    std::string productIdentifier;
    std::string errorString{};  // why it failed, for the player
    int errorType = 0;          // of a failure, as Google's billing counts them
    bool isError = false;       // the purchase has ended, whatever the state

    // The store's name for this one purchase: with it the goods are given once, however often the store tells
    // of it.
    std::string purchaseToken{};
};

inline constexpr double kStoreTimeout = 90'000;  // ms that a store has for an answer

// Answers always come later, never from inside the call that asked.
class StoreAdapter {
public:
    using TransactionListener = Callback<void(const Transaction&)>;
    using ProductsListener = Callback<void(const std::vector<OnlineProduct>&)>;

    virtual ~StoreAdapter() = default;

    virtual bool canMakePurchases() const = 0;

    // Connects to the store; again when it was out of reach.
    virtual void init(TransactionListener listener) = 0;
    virtual void loadProducts(const std::vector<std::string>& productIds, ProductsListener listener) = 0;
    virtual void purchase(const std::string& productId) = 0;

    // Earlier purchases come again as transactions. A store that knows when that was all calls `onEnd`.
    virtual void restore(Callback<void()> onEnd) = 0;

    // A store tells of a transaction again, until it hears that it was handled.
    virtual void finishTransaction(const Transaction&) {}

    // Whether the store will tell when the purchase is used up.
    virtual bool consumePurchase(const std::string& /*productId*/) { return false; }
};
