// The Windows Phone store. The native code of the game's phone version makes the purchases. It exchanges
// events with this class:
//
//     subscription_ = NativeBridge::registerHandler("WP8IAP-callPurchaseProduct", [](const Json& fields) {
//         pay(fields.at("productId"));  // and some time later:
//         NativeBridge::emit("WP8IAP-transactionEvent",
//                            {{"transaction", {{"state", "purchased"}, {"productIdentifier", "coins1"}}}});
//         return Json();
//     });
//
// The states are "purchased", "restored", "failed", "cancelled" and "consumed". After each purchase of a
// consumable product, the native code must also send "consumed", which hides the busy indicator. Optional
// fields are "errorString" for failures, and "purchaseToken" with a unique identifier of the purchase.
#pragma once

#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "platform/Timer.h"
#include "zblibrary/economy/StoreAdapter.h"
#include "zblibrary/motion/Tasks.h"

class ZBWindowsPhoneIAP : public StoreAdapter {
public:
    bool canMakePurchases() const override { return true; }
    void init(TransactionListener listener) override;
    void loadProducts(const std::vector<std::string>& productIds, ProductsListener listener) override;
    void purchase(const std::string& productId) override;
    // Never calls `onEnd`, because the native code doesn't report the end.
    void restore(Callback<void()> onEnd) override;
    void finishTransaction(const Transaction& transaction) override;
    // Returns true, so that ZBShop waits until the native code sends the state "consumed".
    bool consumePurchase(const std::string&) override { return true; }

private:
    Subscription transactionSubscription_;
    Subscription productSubscription_;
    // Timers that delay each request until `purchase` or `restore` has returned, because the native code may
    // respond immediately; see `StoreAdapter::purchase`.
    Tasks<ServiceTimer> requests_;
};
