#include "zblibrary/economy/ZBShopTransaction.h"

#include <map>
#include <optional>
#include <set>
#include <utility>

#include "platform/Dialog.h"
#include "platform/Errors.h"
#include "platform/Timer.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/device/ZBDevices.h"
#include "zblibrary/economy/ZBProducts.h"

namespace ZBShopTransaction {

namespace {

struct State {
    std::shared_ptr<StoreAdapter> adapter;
    Deliver deliver;
    std::optional<OnlineProducts> onlineProducts{};
    ServiceTimer loading{};
    std::map<std::string, int> openRequests{};  // number of purchases without a response, by productId
    bool isResponse = false;                    // whether the current transaction responds to an open request
    std::set<std::string> beingConsumed{};  // delivered products for which the store will report kConsumed
    Dialog::BusyIndicator busyIndicator{};
};

Service<State> state{"ZBShopTransaction"};

void explainFailure(const Transaction& transaction) {
    constexpr int kAlreadyOwned = 7;
    constexpr int kUserCancelled = -1005;
    if (transaction.errorType == kUserCancelled) return;
    if (transaction.errorType == kAlreadyOwned)
        return Dialog::show({.title = "You already own this item!",
                             .message = "You already own this item! Use the restore purchase button to "
                                        "download it again.",
                             .buttons = {"OK"}});
    // The store of Windows phones has already shown its own message.
    if (transaction.errorString.empty() && ZBDevices::platform().winphone) return;
    Dialog::show({.title = "Transaction failed", .message = transaction.errorString, .buttons = {"OK"}});
}

// Ends the wait for one purchase of this product. Returns false if no purchase was waiting, for example when
// the store reports an older purchase.
bool closeRequest(const std::string& productId) {
    const auto request = state->openRequests.find(productId);
    if (request == state->openRequests.end()) return false;
    if (--request->second == 0) state->openRequests.erase(request);
    return true;
}

// Returns true if the store reports a delivered purchase again before kConsumed, without a new request.
// Always returns false for purchases with a token, because `deliver` detects their repetition.
bool isRepeated(const Transaction& purchase) {
    return !state->isResponse && purchase.purchaseToken.empty() &&
           state->beingConsumed.contains(purchase.productIdentifier);
}

// Called by the store for each transaction, even after `stop`, because the store may outlive this service.
void handle(const Transaction& transaction) {
    if (!state) return;
    const auto adapter = state->adapter;  // a copy, because a listener may restart the library
    using enum Transaction::State;
    const bool isOutcome = transaction.state == kPurchased || transaction.state == kFailed ||
                           transaction.state == kCancelled ||
                           (transaction.state == kOther && transaction.isError);
    state->isResponse = isOutcome && closeRequest(transaction.productIdentifier);
    if (transaction.state == kPurchased && isRepeated(transaction)) {
        hideBusyIndicator();
    } else if (transaction.state == kPurchased || transaction.state == kRestored) {
        if (state->deliver && !state->deliver(transaction)) return;
        ZBNotification::announce(kNotificationTransactionComplete, transaction.productIdentifier);
    } else if (transaction.state == kFailed || transaction.state == kCancelled || transaction.isError) {
        ZBNotification::announce(kNotificationTransactionCancelled, transaction.productIdentifier);
        if (transaction.state == kFailed) explainFailure(transaction);
    } else if (transaction.state == kConsumed) {
        state->beingConsumed.erase(transaction.productIdentifier);
        hideBusyIndicator();
    }
    adapter->finishTransaction(transaction);
}

void connect() {
    Errors::protect([] { state->adapter->init(handle); });
}

void onProductsLoaded(const std::vector<OnlineProduct>& products) {
    if (!state) return;
    state->loading.cancel();
    state->onlineProducts.emplace();
    for (const OnlineProduct& product : products)
        state->onlineProducts->insert_or_assign(product.productIdentifier, product);
    ZBNotification::announce(kNotificationLoadedOnlineProducts);
}

// If the store is unavailable, shows an alert, cancels the purchase or restore, and connects again for the
// next attempt. `productId` is empty for a restore.
bool checkAvailability(const char* subject, const std::string& productId = "") {
    if (state->adapter->canMakePurchases()) return true;
    ZBProducts::cancelOrder(productId);  // the store hasn't received the order, so no payment can follow
    Dialog::show({.title = "Store Alert",
                  .message = std::string(subject) + " currently not available, please try again later",
                  .buttons = {"OK"}});
    ZBNotification::announce(kNotificationTransactionCancelled, "");
    connect();
    return false;
}

}  // namespace

void start(std::shared_ptr<StoreAdapter> adapter, Deliver deliver) {
    state.emplace(State{std::move(adapter), std::move(deliver)});
    connect();
}

void stop() { state.reset(); }

void showBusyIndicator() { state->busyIndicator = Dialog::showBusyIndicator(); }
void hideBusyIndicator() { state->busyIndicator.reset(); }

bool isLoading() { return state->loading.isRunning(); }

void loadOnlineProducts(const std::vector<std::string>& productIds) {
    if (isLoading()) return;
    if (productIds.empty()) {
        Errors::warn("Warning :: ZBProducts :: Trying to load online IAP with empty list");
        return;
    }
    state->loading = ServiceTimer({.duration = kStoreTimeout});
    if (!Errors::protect([&] { state->adapter->loadProducts(productIds, onProductsLoaded); }))
        onProductsLoaded({});
}

const OnlineProducts* getOnlineProductsList() {
    return state->onlineProducts ? &*state->onlineProducts : nullptr;
}

void purchaseProductById(const std::string& productId) {
    if (!checkAvailability("Store purchases are", productId)) return;
    if (!Errors::protect([&] { state->adapter->purchase(productId); }))
        return ZBNotification::announce(kNotificationTransactionCancelled, productId);
    ++state->openRequests[productId];
}

void restorePurchases(Callback<void()> onEnd) {
    if (!checkAvailability("Restoring your purchases is")) return;
    state->beingConsumed.clear();
    const auto onRestored = [onEnd = std::move(onEnd)] {
        if (state) onEnd();
    };
    if (!Errors::protect([&] { state->adapter->restore(onRestored); })) onRestored();
}

void consumePurchase(const std::string& productId) {
    bool willNotify = false;
    Errors::protect([&] { willNotify = state->adapter->consumePurchase(productId); });
    if (!willNotify)
        hideBusyIndicator();
    else if (state->isResponse)
        state->beingConsumed.insert(productId);
}

}  // namespace ZBShopTransaction
