// Between the shop and the store of this build: the store's product list, purchases and their outcome.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/economy/StoreAdapter.h"

// All with a store identifier; empty when the store was out of reach.
inline const Notification<std::string> kNotificationTransactionComplete{"NotificationTransactionComplete"};
inline const Notification<std::string> kNotificationTransactionCancelled{"NotificationTransactionCancelled"};
inline const Notification<> kNotificationLoadedOnlineProducts{"NotificationLoadedOnlineProducts"};

namespace ZBShopTransaction {

using OnlineProducts = std::map<std::string, OnlineProduct, std::less<>>;  // by store identifier

// `deliver` hands over what was bought or restored. Where it answers false, or throws, the purchase stays
// open, and the store tells of it again.
using Deliver = Callback<bool(const Transaction& purchase)>;
void start(std::shared_ptr<StoreAdapter> adapter, Deliver deliver = {});
void stop();

// Does nothing while an earlier request runs; the store may never answer one, which is then given up.
void loadOnlineProducts(const std::vector<std::string>& productIds);
bool isLoading();

// Null before the first answer.
const OnlineProducts* getOnlineProductsList();

void purchaseProductById(const std::string& productId);
void restorePurchases(Callback<void()> onEnd);  // which not every store tells
void consumePurchase(const std::string& productId);

// Over the screen, until the shop or the store says that it is done.
void showBusyIndicator();
void hideBusyIndicator();

}  // namespace ZBShopTransaction
