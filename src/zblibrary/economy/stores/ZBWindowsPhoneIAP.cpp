#include "zblibrary/economy/stores/ZBWindowsPhoneIAP.h"

#include <utility>

void ZBWindowsPhoneIAP::init(TransactionListener listener) {
    transactions_ = ZBNotification::listen(StoreHost::kTransaction, std::move(listener));
    ZBNotification::notify(StoreHost::kCallInitStore);
}

void ZBWindowsPhoneIAP::loadProducts(const std::vector<std::string>&, ProductsListener listener) {
    products_ = ZBNotification::listen(StoreHost::kLoadedProducts, std::move(listener));
    ZBNotification::notify(StoreHost::kCallLoadOnlineProducts);
}

void ZBWindowsPhoneIAP::purchase(const std::string& productId) {
    requests_.start(
        {.onTick = [productId] { ZBNotification::notify(StoreHost::kCallPurchaseProduct, productId); }});
}

void ZBWindowsPhoneIAP::restore(std::function<void()> onEnd) {
    restored_ = ZBNotification::listen(StoreHost::kRestoredPurchases, std::move(onEnd));
    requests_.start({.onTick = [] { ZBNotification::notify(StoreHost::kCallRestorePurchases); }});
}

void ZBWindowsPhoneIAP::finishTransaction(const Transaction& transaction) {
    ZBNotification::notify(StoreHost::kCallFinishTransaction, transaction.productIdentifier);
}
