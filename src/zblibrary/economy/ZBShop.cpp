#include "zblibrary/economy/ZBShop.h"

#include <optional>
#include <utility>

#include "platform/Dialog.h"
#include "platform/Errors.h"
#include "platform/Timer.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/economy/ZBShopTransaction.h"
#include "zblibrary/motion/Tasks.h"

namespace ZBShop {

namespace {

constexpr double kRestoreTimeout = 10'000;  // ms; maximum time of the busy indicator during a restore
constexpr std::string_view kLoadingTimer = "loadingProductsTimer";
constexpr std::string_view kPurchaseTimer = "purchaseTransactionTimer";
constexpr std::string_view kRestoreTimer = "restoreTimer";

struct State {
    Params params{};
    std::optional<Product> pendingProduct{};  // will be ordered when the store's list is loaded
    // False if the list was already being loaded when the player chose `pendingProduct`. This list may lack
    // the product, so the list is loaded a second time.
    bool isInRequest = false;
    Tasks<ServiceTimer> timers{};
    Subscription cancelled{}, loaded{};
};

Service<State> state{"ZBShop"};

const Product* pointerTo(const std::optional<Product>& product) { return product ? &*product : nullptr; }

void hideBusyIndicator() {
    state->timers.cancel(kRestoreTimer);
    ZBShopTransaction::hideBusyIndicator();
}

void announceDidNotBuy(const Product* product) {
    hideBusyIndicator();
    const auto copy = product ? std::optional(*product) : std::nullopt;  // a listener may replace `product`
    ZBNotification::announce(kNotificationDidNotBuy, pointerTo(copy));
}

void showNotAvailable(std::optional<Product> product) {
    hideBusyIndicator();
    Dialog::show(
        {.title = "Error", .message = "Product not available", .buttons = {"OK"}, .onClose = [product](int) {
             ZBNotification::announce(kNotificationProductNotAvailable, pointerTo(product));
         }});
}

void waitForStore(std::string_view timer, Callback<void()> onTimeout, bool showsBusyIndicator) {
    state->timers.start(timer, {.duration = kStoreTimeout, .onTick = std::move(onTimeout)});
    if (showsBusyIndicator) ZBShopTransaction::showBusyIndicator();
}

void loadOnlineProducts() { ZBShopTransaction::loadOnlineProducts(ZBProducts::getIAPProductsList()); }
bool sellsOnline() { return !ZBProducts::getIAPProductsList().empty(); }

void buyFromStore(const Product& product, bool showsBusyIndicator, bool isListFresh = false) {
    if (!product.productIsIAP()) return showNotAvailable(product);
    ZBNotification::announce(kNotificationWillBuyIAP, product);
    ZBAnalytics::sendEventHit("ZB-In App Purchase", "Request", product.productId);

    const auto* list = ZBShopTransaction::getOnlineProductsList();
    const bool isListed = state->params.bypassOnlineProducts || (list && list->contains(product.productId));
    // If the store's list doesn't contain the product, load the list once more. Perhaps there was no internet
    // connection before, or the game has added the product since then.
    if (!isListed && !isListFresh) {
        state->pendingProduct = product;
        state->isInRequest = !ZBShopTransaction::isLoading();
        waitForStore(
            kLoadingTimer,
            [product] {
                state->pendingProduct.reset();
                showNotAvailable(product);
            },
            showsBusyIndicator);
        loadOnlineProducts();
    } else if (isListed && ZBProducts::recordOrder(product)) {
        // Start the time-out before the request. If the store is unavailable, the request fails immediately
        // and cancels the time-out. A time-out that starts later would report the failure again.
        waitForStore(
            kPurchaseTimer, [product] { announceDidNotBuy(&product); }, showsBusyIndicator);
        ZBShopTransaction::purchaseProductById(product.productId);
    } else {
        showNotAvailable(product);
    }
}

struct OfferDialog {
    std::string title;
    std::string message;
    const char* category;  // category and actions of the events in ZBAnalytics
    const char* refuseAction;
    const char* acceptAction;
};

void showOffer(const Product& product, const OfferDialog& dialog, Callback<void()> onAccept) {
    Dialog::show({.title = dialog.title,
                  .message = dialog.message,
                  .buttons = {"Maybe later...", "Yes, please!"},
                  .secondaryButton = 1,
                  .onClose = [product, dialog, onAccept = std::move(onAccept)](int button) {
                      if (button == 0) return;
                      ZBAnalytics::sendEventHit(dialog.category,
                                                button == 1 ? dialog.refuseAction : dialog.acceptAction,
                                                product.name);
                      if (button == 1)
                          announceDidNotBuy(&product);
                      else
                          onAccept();
                  }});
}

bool shouldGrant(const Product& product, const Transaction& purchase) {
    const bool wasDelivered = ZBProducts::wasDelivered(purchase.purchaseToken);
    if (product.consumable) return !wasDelivered;
    if (product.getPurchaseCount() == 0) return true;
    const bool isPurchase = purchase.state == Transaction::State::kPurchased;
    // Open orders belong to new purchases. For a restored purchase, only a token can show that the player
    // hasn't received the product yet.
    const bool mayBeUndelivered = isPurchase || !purchase.purchaseToken.empty();
    if (mayBeUndelivered && ZBProducts::isUndelivered(product.productId, purchase.purchaseToken)) return true;
    // The player has received this product before. Without `limitRestore`, deliver it again. But if the store
    // reports the same purchase twice, or in Microsoft's store, deliver it only if the player has lost the
    // content, for example because the saved wallet was damaged.
    const bool onlyIfLost = (wasDelivered && isPurchase) || state->params.store == ZBStore::kMicrosoft;
    return !product.limitRestore && !(onlyIfLost && product.alreadyBoughtProduct());
}

// Handles a purchase or restore. The store may report it long after the order, even after a restart of the
// game. Returns false if the store must report it again.
bool deliver(const Transaction& purchase) {
    const std::string& productId = purchase.productIdentifier;
    state->timers.cancel(kPurchaseTimer);
    const auto product = ZBProducts::getOrderedProduct(productId, purchase.purchaseToken);
    if (!product) {
        Errors::report("ERROR : ZBShop : transactionComplete - product for id " + productId + " not found!");
        announceDidNotBuy(nullptr);
        return false;
    }
    const bool isGranted = shouldGrant(*product, purchase);
    if (isGranted)
        ZBProducts::buyProduct(*product, Payment::kStore, purchase.purchaseToken);
    else if (!product->consumable)
        Errors::warn("ZBShop :: WARNING :: Purchasing non consumable item more than once");
    const bool isSaved = ZBProducts::isSaved();  // if false, the store will report the purchase again
    if (product->consumable && isSaved) {
        ZBShopTransaction::consumePurchase(productId);
        // Hide the busy indicator after a time-out, in case the store never reports kConsumed.
        if (Dialog::isBusy())
            state->timers.start(kPurchaseTimer, {.duration = kStoreTimeout, .onTick = hideBusyIndicator});
    } else {
        hideBusyIndicator();
    }
    // Announce this last, because a listener may restart the library.
    if (isGranted) ZBNotification::announce(kNotificationDidBuy, *product);
    return isSaved;
}

void onCancelled(const std::string& productId) {
    state->timers.cancel(kPurchaseTimer);
    ZBProducts::cancelOrder(productId);
    announceDidNotBuy(ZBProducts::getProductForId(productId));
}

void onLoaded() {
    state->timers.cancel(kLoadingTimer);
    if (const auto product = std::exchange(state->pendingProduct, std::nullopt))
        buyFromStore(*product, true, state->isInRequest);
}

}  // namespace

void start(std::shared_ptr<StoreAdapter> adapter, Params params) {
    state.emplace().params = params;
    // Listen before the store connects, because it may report a failed purchase at once.
    state->cancelled = ZBNotification::listen(kNotificationTransactionCancelled, onCancelled);
    state->loaded = ZBNotification::listen(kNotificationLoadedOnlineProducts, onLoaded);
    ZBShopTransaction::start(std::move(adapter), deliver);
    if (sellsOnline()) loadOnlineProducts();
}

void stop() {
    ZBShopTransaction::stop();
    state.reset();
}

void buy(const Product* product, Payment payment, const BuyOptions& options) {
    if (!product) return showNotAvailable(std::nullopt);
    if (!product->consumable && product->alreadyBoughtProduct()) {
        Dialog::show({.title = "Attention", .message = "You already bought this item.", .buttons = {"OK"}});
        return announceDidNotBuy(product);
    }
    // Pass a copy of the product, because a listener may replace it in the catalogue.
    if (payment == Payment::kStore)
        buyFromStore(Product(*product), !options.blockInterface);
    else
        buyWithCredits(*product, options);
}

void buyWithCredits(Product product, const BuyOptions& options) {
    if (product.hasEnoughChargedCredits()) {
        ZBProducts::buyProduct(product);
        if (!product.disableAnalytics)
            ZBAnalytics::sendEventHit("ZB-Product", "Virtual Purchase", product.name);
        return ZBNotification::announce(kNotificationDidBuy, product);
    }
    const Product* offered =
        options.fallbackProduct.empty() ? &product : ZBProducts::getProduct(options.fallbackProduct);
    if (offered && offered->productIsIAP()) return displayIAPOffer(*offered, options.message);
    Dialog::show({.title = "Oops!", .message = "Not enough credits to make purchase.", .buttons = {"OK"}});
    announceDidNotBuy(&product);
}

void displayCreditsOffer(const Product& product, const std::string& message, const std::string& title,
                         const BuyOptions& options) {
    showOffer(
        product,
        {title.empty() ? "Oops! None left." : title, message.empty() ? "Would you like to buy one?" : message,
         "ZB-Credits Offer", "Refuse", "Accept"},
        [product, options] { buyWithCredits(product, options); });
}

void displayIAPOffer(const Product& product, const std::string& message, const std::string& title) {
    showOffer(product,
              {title.empty() ? "Oops!" : title,
               message.empty() ? "Not enough credits, would you like to buy this item?" : message,
               "ZB-IAP Offer", "Refused", "Accepted"},
              [product] { buyFromStore(product, true); });
}

void sellWithCredits(Product product) {
    if (!product.hasPurchasedCredits()) return;
    ZBProducts::sellProduct(product);
    ZBNotification::announce(kNotificationDidSell, product);
}

void refundWithCredits(Product product) {
    if (!product.hasAllGrantedCredits()) return;
    ZBProducts::refundProduct(product);
    ZBNotification::announce(kNotificationDidRefund, product);
}

void restore() {
    ZBShopTransaction::showBusyIndicator();
    state->timers.start(kRestoreTimer, {.duration = kRestoreTimeout, .onTick = hideBusyIndicator});
    ZBShopTransaction::restorePurchases(hideBusyIndicator);
}

std::string getLocalizedIAPPrice(std::string_view productId) {
    if (productId.empty()) return "";
    const auto* list = ZBShopTransaction::getOnlineProductsList();
    if (!list) loadOnlineProducts();
    if (!list) return "";
    const auto found = list->find(productId);
    return found == list->end() ? "" : found->second.localizedPrice;
}

}  // namespace ZBShop
