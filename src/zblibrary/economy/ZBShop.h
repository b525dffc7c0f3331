// Purchases by the player. The functions that buy and sell return no result. Notifications announce purchases
// and sales, and most failures.
//
//     ZBLibrary::start({.credits = {{"coins", 100}},
//                       .products = {{.name = "shield",
//                                     .purchaseCredits = {{"shields", 1}},
//                                     .chargeCredits = CreditList{{"coins", 30}},
//                                     .consumable = true}}});
//
//     subscription_ = ZBNotification::listen(kNotificationDidBuy, [this](const Product&) { showShields(); });
//     ZBShop::buy(ZBProducts::getProduct("shield"), ZBShop::Payment::kCredits);
//     ZBCredits::getCredits("shields");  // 1
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/device/ZBStore.h"
#include "zblibrary/economy/Product.h"
#include "zblibrary/economy/StoreAdapter.h"
#include "zblibrary/economy/ZBProducts.h"

inline const Notification<Product> kNotificationDidBuy{"ShopNotificationDidBuy"};
inline const Notification<Product> kNotificationWillBuyIAP{"ShopNotificationWillBuyIAP"};
inline const Notification<Product> kNotificationDidSell{"ShopNotificationDidSell"};
inline const Notification<Product> kNotificationDidRefund{"ShopNotificationDidRefund"};

// The payload is null if the product is unknown. For kNotificationDidNotBuy, it is also null if the store was
// unavailable.
inline const Notification<const Product*> kNotificationDidNotBuy{"ShopNotificationDidNotBuy"};
inline const Notification<const Product*> kNotificationProductNotAvailable{
    "ShopNotificationProductNotAvailable"};

namespace ZBShop {

using Payment = ZBProducts::Payment;

struct Params {
    ZBStore store = ZBStore::kMicrosoft;
    bool bypassOnlineProducts = false;  // for development: also orders products that the store doesn't list
};
void start(std::shared_ptr<StoreAdapter> adapter, Params params = {});
void stop();

struct BuyOptions {
    // If the player doesn't have enough credits, such as coins, the product with this name is offered for
    // real money. Default: the product that the player wanted to buy. If the app store doesn't sell the
    // product, a message says that there aren't enough credits.
    std::string fallbackProduct{};
    // Text of the dialog with this offer. Default: "Not enough credits, would you like to buy this item?"
    std::string message{};
    // The name is misleading: if true, a purchase with Payment::kStore starts without a busy indicator.
    bool blockInterface = false;
};

void buy(const Product* product, Payment payment, const BuyOptions& options = {});

// Like `buy` with Payment::kCredits, but the player can buy a one-time product again.
void buyWithCredits(Product product, const BuyOptions& options = {});

// Asks the player whether to buy the product with credits.
void displayCreditsOffer(const Product& product, const std::string& message = "",
                         const std::string& title = "", const BuyOptions& options = {});

// Asks the player whether to buy the product in the app store. The default text says that there aren't enough
// credits.
void displayIAPOffer(const Product& product, const std::string& message = "", const std::string& title = "");

// Takes the `purchaseCredits` of the product back and returns the price to the player. Does nothing if the
// player no longer has all these credits.
void sellWithCredits(Product product);
// Like `sellWithCredits`, but for `purchaseCredits` and `extraCredits`.
void refundWithCredits(Product product);

// Restores earlier purchases from the store. Sends kNotificationDidBuy for each product that is delivered
// again.
void restore();

// Returns the store's price, or "" if it isn't known. If the store's product list isn't loaded yet, starts to
// load it.
std::string getLocalizedIAPPrice(std::string_view productId);
inline std::string getLocalizedIAPPrice(const Product& product) {
    return getLocalizedIAPPrice(product.productId);
}

}  // namespace ZBShop
