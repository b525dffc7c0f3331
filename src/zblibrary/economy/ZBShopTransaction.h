// Connects ZBShop to the app store: loads the product list, and requests and restores purchases.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/economy/StoreAdapter.h"

// The payload is the productId.
inline const Notification<std::string> kNotificationTransactionComplete{"NotificationTransactionComplete"};
// The payload is the productId, or "" if the store was unavailable.
inline const Notification<std::string> kNotificationTransactionCancelled{"NotificationTransactionCancelled"};
inline const Notification<> kNotificationLoadedOnlineProducts{"NotificationLoadedOnlineProducts"};

namespace ZBShopTransaction {

using OnlineProducts = std::map<std::string, OnlineProduct, std::less<>>;  // by productId

// Delivers the product of a purchase or restore. If it returns false or throws, the purchase isn't confirmed,
// and the store will report it again.
using Deliver = Callback<bool(const Transaction& purchase)>;
void start(std::shared_ptr<StoreAdapter> adapter, Deliver deliver = {});
void stop();

// Requests the products' titles and prices from the store. Does nothing while an earlier request is running.
// A request without a response ends after kStoreTimeout.
void loadOnlineProducts(const std::vector<std::string>& productIds);
bool isLoading();

// Returns null before the first response.
const OnlineProducts* getOnlineProductsList();

void purchaseProductById(const std::string& productId);
void restorePurchases(Callback<void()> onEnd);  // not every store calls `onEnd`
void consumePurchase(const std::string& productId);

// Covers the screen until `hideBusyIndicator` is called once, even if this function was called several times.
void showBusyIndicator();
void hideBusyIndicator();

}  // namespace ZBShopTransaction
