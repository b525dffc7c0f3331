// The Windows Phone store, which the phone's host serves. It is asked and tells by event:
//
//     PhoneHost::answer("WP8IAP-callPurchaseProduct", [](const Json& fields) {
//         pay(fields.at("productId"));  // and some time later:
//         PhoneHost::tell("WP8IAP-transactionEvent",
//                         {{"transaction", {{"state", "purchased"}, {"productIdentifier", "coins1"}}}});
//         return Json();
//     });
//
// The states are "purchased", "restored", "failed", "cancelled" and "consumed", the last one after each
// purchase of a consumable product: until then the player waits. A failure may say why in "errorString", and
// a purchase its own name in "purchaseToken".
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
    void restore(Callback<void()> onEnd) override;  // the host doesn't say when
    void finishTransaction(const Transaction& transaction) override;
    bool consumePurchase(const std::string&) override { return true; }  // the host does it by itself

private:
    Subscription transactions_;
    Subscription products_;
    Tasks<ServiceTimer> requests_;  // made after the caller's call has returned
};
