// The Windows Phone store. It is reached through a native host, with which the program speaks only in
// announcements.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/Timer.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/economy/StoreAdapter.h"
#include "zblibrary/motion/Tasks.h"

namespace StoreHost {

// To the host.
inline const Notification<> kCallInitStore{"WP8IAP-callInitStore"};
inline const Notification<> kCallLoadOnlineProducts{"WP8IAP-callLoadOnlineProducts"};
inline const Notification<std::string> kCallPurchaseProduct{"WP8IAP-callPurchaseProduct"};
inline const Notification<> kCallRestorePurchases{"WP8IAP-callRestorePurchases"};
inline const Notification<std::string> kCallFinishTransaction{"WP8IAP-callFinishTransaction"};

// From the host. A purchased consumable is followed by its consumption, and a failure is marked as an error:
// without them the player would wait for nothing.
inline const Notification<std::vector<OnlineProduct>> kLoadedProducts{"WP8IAP-loadedProductsEvent"};
inline const Notification<Transaction> kTransaction{"WP8IAP-transactionEvent"};
// After the last transaction of a restore. The player waits a while for a host that doesn't say so.
inline const Notification<> kRestoredPurchases{"WP8IAP-restoredPurchasesEvent"};

}  // namespace StoreHost

class ZBWindowsPhoneIAP : public StoreAdapter {
public:
    bool canMakePurchases() const override { return true; }
    void init(TransactionListener listener) override;
    void loadProducts(const std::vector<std::string>& productIds, ProductsListener listener) override;
    void purchase(const std::string& productId) override;
    void restore(std::function<void()> onEnd) override;
    void finishTransaction(const Transaction& transaction) override;
    bool consumePurchase(const std::string&) override { return true; }  // the host does it by itself

private:
    Subscription transactions_;
    Subscription products_;
    Subscription restored_;
    Tasks<Timer> requests_;  // made after the caller's call has returned
};
