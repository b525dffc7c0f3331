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

constexpr double kRestoreTimeout = 10'000;  // ms that a restore covers the screen at most
constexpr std::string_view kLoading = "loadingProductsTimer";
constexpr std::string_view kPurchase = "purchaseTransactionTimer";
constexpr std::string_view kRestore = "restoreTimer";

struct State {
    Params params{};
    std::optional<Product> lastProduct{};  // waits for the store's list
    bool isInRequest = false;              // false if that list was requested before the product was added
    Tasks<ServiceTimer> timers{};
    Subscription cancelled{}, loaded{};
};

Service<State> state{"ZBShop"};

const Product* pointerTo(const std::optional<Product>& product) { return product ? &*product : nullptr; }

void uncover() {
    state->timers.cancel(kRestore);
    ZBShopTransaction::hideBusyIndicator();
}

void didNotBuy(const Product* product) {
    uncover();
    const auto copy = product ? std::optional(*product) : std::nullopt;  // a listener may replace the record
    ZBNotification::announce(kNotificationDidNotBuy, pointerTo(copy));
}

void notAvailable(std::optional<Product> product) {
    uncover();
    Dialog::show(
        {.title = "Error", .message = "Product not available", .buttons = {"OK"}, .onClose = [product](int) {
             ZBNotification::announce(kNotificationProductNotAvailable, pointerTo(product));
         }});
}

void waitForStore(std::string_view timer, Callback<void()> onTimeout, bool coversScreen) {
    state->timers.start(timer, {.duration = kStoreTimeout, .onTick = std::move(onTimeout)});
    if (coversScreen) ZBShopTransaction::showBusyIndicator();
}

void loadOnlineProducts() { ZBShopTransaction::loadOnlineProducts(ZBProducts::getIAPProductsList()); }
bool sellsOnline() { return !ZBProducts::getIAPProductsList().empty(); }

void buyFromStore(const Product& product, bool coversScreen, bool isListFresh = false) {
    if (!product.productIsIAP()) return notAvailable(product);
    ZBNotification::announce(kNotificationWillBuyIAP, product);
    ZBAnalytics::sendEventHit("ZB-In App Purchase", "Request", product.productId);

    const auto* list = ZBShopTransaction::getOnlineProductsList();
    const bool isListed = state->params.bypassOnlineProducts || (list && list->contains(product.productId));
    // The last list may come from a start without a network, or be older than the product.
    if (!isListed && !isListFresh) {
        state->lastProduct = product;
        state->isInRequest = !ZBShopTransaction::isLoading();
        waitForStore(
            kLoading,
            [product] {
                state->lastProduct.reset();
                notAvailable(product);
            },
            coversScreen);
        loadOnlineProducts();
    } else if (isListed && ZBProducts::recordOrder(product)) {
        // First the waiting, then the question: a store out of reach says so at once.
        waitForStore(
            kPurchase, [product] { didNotBuy(&product); }, coversScreen);
        ZBShopTransaction::purchaseProductById(product.productId);
    } else {
        notAvailable(product);
    }
}

struct Question {
    std::string title;
    std::string message;
    const char* category;  // of the analytics hit
    const char* refused;
    const char* accepted;
};

void ask(const Product& product, const Question& question, Callback<void()> onAccept) {
    Dialog::show({.title = question.title,
                  .message = question.message,
                  .buttons = {"Maybe later...", "Yes, please!"},
                  .secondaryButton = 1,
                  .onClose = [product, question, onAccept = std::move(onAccept)](int button) {
                      if (button == 0) return;
                      ZBAnalytics::sendEventHit(question.category,
                                                button == 1 ? question.refused : question.accepted,
                                                product.name);
                      if (button == 1)
                          didNotBuy(&product);
                      else
                          onAccept();
                  }});
}

bool isGranted(const Product& product, const Transaction& purchase) {
    const bool wasDelivered = ZBProducts::wasDelivered(purchase.purchaseToken);
    if (product.consumable) return !wasDelivered;
    if (product.getPurchaseCount() == 0) return true;
    const bool isSold = purchase.state == Transaction::State::kPurchased;
    // A restore without a token always means an earlier payment, even if an order is open.
    const bool mayBeOwed = isSold || !purchase.purchaseToken.empty();
    if (mayBeOwed && ZBProducts::isUndelivered(product.productId, purchase.purchaseToken)) return true;
    // Whoever paid and has lost the goods, with a damaged wallet, gets them back.
    const bool isOnlyForLost = (wasDelivered && isSold) || state->params.store == ZBStore::kMicrosoft;
    return !product.limitRestore && !(isOnlyForLost && product.alreadyBoughtProduct());
}

// Purchases and restores alike; a store may tell of one long after it was made.
bool deliver(const Transaction& purchase) {
    const std::string& productId = purchase.productIdentifier;
    state->timers.cancel(kPurchase);
    const auto product = ZBProducts::getOrderedProduct(productId, purchase.purchaseToken);
    if (!product) {
        Errors::report("ERROR : ZBShop : transactionComplete - product for id " + productId + " not found!");
        didNotBuy(nullptr);
        return false;
    }
    const bool isGood = isGranted(*product, purchase);
    if (isGood)
        ZBProducts::buyProduct(*product, Payment::kStore, purchase.purchaseToken);
    else if (!product->consumable)
        Errors::warn("ZBShop :: WARNING :: Purchasing non consumable item more than once");
    const bool isSaved = ZBProducts::isSaved();  // else the store keeps it open, and tells of it again
    if (product->consumable && isSaved) {
        ZBShopTransaction::consumePurchase(productId);
        // The store may never tell that it is used up.
        if (Dialog::isBusy()) state->timers.start(kPurchase, {.duration = kStoreTimeout, .onTick = uncover});
    } else {
        uncover();
    }
    // Last: a game may start the library anew for it.
    if (isGood) ZBNotification::announce(kNotificationDidBuy, *product);
    return isSaved;
}

void onCancelled(const std::string& productId) {
    state->timers.cancel(kPurchase);
    ZBProducts::cancelOrder(productId);
    didNotBuy(ZBProducts::getProductForId(productId));
}

void onLoaded() {
    state->timers.cancel(kLoading);
    if (const auto product = std::exchange(state->lastProduct, std::nullopt))
        buyFromStore(*product, true, state->isInRequest);
}

}  // namespace

void start(std::shared_ptr<StoreAdapter> adapter, Params params) {
    state.emplace().params = params;
    // Before the store is reached: it may have old purchases to tell of.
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
    if (!product) return notAvailable(std::nullopt);
    if (!product->consumable && product->alreadyBoughtProduct()) {
        Dialog::show({.title = "Attention", .message = "You already bought this item.", .buttons = {"OK"}});
        return didNotBuy(product);
    }
    // Copies: what is told of the purchase may replace the record.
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
    didNotBuy(&product);
}

void displayCreditsOffer(const Product& product, const std::string& message, const std::string& title,
                         const BuyOptions& options) {
    ask(product,
        {title.empty() ? "Oops! None left." : title, message.empty() ? "Would you like to buy one?" : message,
         "ZB-Credits Offer", "Refuse", "Accept"},
        [product, options] { buyWithCredits(product, options); });
}

void displayIAPOffer(const Product& product, const std::string& message, const std::string& title) {
    ask(product,
        {title.empty() ? "Oops!" : title,
         message.empty() ? "Not enough credits, would you like to buy this item?" : message, "ZB-IAP Offer",
         "Refused", "Accepted"},
        [product] { buyFromStore(product, true); });
}

void sellWithCredits(Product product) {
    if (!product.hasPurchasedCredits()) return;
    ZBProducts::sellProduct(product);
    ZBNotification::announce(kNotificationDidSell, product);
}

void refundWithCredits(Product product) {
    if (!product.hasAllItGranted()) return;
    ZBProducts::refundProduct(product);
    ZBNotification::announce(kNotificationDidRefund, product);
}

void restore() {
    ZBShopTransaction::showBusyIndicator();
    state->timers.start(kRestore, {.duration = kRestoreTimeout, .onTick = uncover});
    ZBShopTransaction::restorePurchases(uncover);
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
