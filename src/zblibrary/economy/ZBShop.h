// The one door through which the player buys. A call gives no result: the outcome is announced, and whatever
// shows a balance or a price listens.
//
//     ZBLibrary::start({.credits = {{"coins", 100}},
//                       .products = {{.name = "shield",
//                                     .purchaseCredits = {{"shields", 1}},
//                                     .chargeCredits = CreditList{{"coins", 30}},
//                                     .consumable = true}}});
//
//     listening_ = ZBNotification::listen(kNotificationDidBuy, [this](const Product&) { showShields(); });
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

// Null when nobody knows which product it was.
inline const Notification<const Product*> kNotificationDidNotBuy{"ShopNotificationDidNotBuy"};
inline const Notification<const Product*> kNotificationProductNotAvailable{
    "ShopNotificationProductNotAvailable"};

namespace ZBShop {

using Payment = ZBProducts::Payment;

struct Params {
    ZBStore store = ZBStore::kMicrosoft;
    bool bypassOnlineProducts = false;  // for trying out: asks the store also for what it doesn't list
};
void start(std::shared_ptr<StoreAdapter> adapter, Params params = {});
void stop();

struct BuyOptions {
    std::string
        fallbackProduct{};  // what to offer from the store when credits are short, if not the product itself
    std::string message{};  // in place of the usual question
    bool blockInterface = false;  // let the player go on while the store is asked
};

void buy(const Product* product, Payment payment, const BuyOptions& options = {});
void buyWithCredits(Product product,
                    const BuyOptions& options = {});  // also what the player has bought already

// Asks first whether the player wants to buy it with credits.
void displayCreditsOffer(const Product& product, const std::string& message = "",
                         const std::string& title = "", const BuyOptions& options = {});

// The same for the store, as when credits are short.
void displayIAPOffer(const Product& product, const std::string& message = "", const std::string& title = "");

// Takes goods back for their price, but only while the player still has them.
void sellWithCredits(Product product);
void refundWithCredits(Product product);

// Earlier purchases of the store, each announced like a new one.
void restore();

// The store's price; empty while it isn't known. Asking is enough to have the list loaded.
std::string getLocalizedIAPPrice(std::string_view productId);
inline std::string getLocalizedIAPPrice(const Product& product) {
    return getLocalizedIAPPrice(product.productId);
}

}  // namespace ZBShop
