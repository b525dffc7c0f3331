#include "zblibrary/economy/stores/ZBWindowsPhoneIAP.h"

#include <string_view>
#include <utility>

#include "zblibrary/device/NativeBridge.h"

namespace {

Transaction::State stateNamed(std::string_view name) {
    using enum Transaction::State;
    if (name == "purchased") return kPurchased;
    if (name == "restored") return kRestored;
    if (name == "failed") return kFailed;
    if (name == "cancelled") return kCancelled;
    if (name == "consumed") return kConsumed;
    return kOther;
}

Transaction transactionFrom(const Json& entry) {
    return {.state = stateNamed(textIn(entry, "state")),
            .productIdentifier = textIn(entry, "productIdentifier"),
            .errorString = textIn(entry, "errorString"),
            .isError = fieldIn(entry, "isError") == true,
            .purchaseToken = textIn(entry, "purchaseToken")};
}

std::vector<OnlineProduct> productsFrom(const Json& list) {
    std::vector<OnlineProduct> products;
    for (const Json& entry : list)
        products.push_back({.productIdentifier = textIn(entry, "productIdentifier"),
                            .title = textIn(entry, "title"),
                            .description = textIn(entry, "description"),
                            .price = textIn(entry, "price"),
                            .localizedPrice = textIn(entry, "localizedPrice")});
    return products;
}

}  // namespace

void ZBWindowsPhoneIAP::init(TransactionListener listener) {
    transactionSubscription_ =
        NativeBridge::on("WP8IAP-transactionEvent", [listener = std::move(listener)](const Json& fields) {
            listener(transactionFrom(fields.at("transaction")));
        });
    NativeBridge::ask("WP8IAP-callInitStore");
}

void ZBWindowsPhoneIAP::loadProducts(const std::vector<std::string>&, ProductsListener listener) {
    productSubscription_ =
        NativeBridge::on("WP8IAP-loadedProductsEvent", [listener = std::move(listener)](const Json& fields) {
            listener(productsFrom(fields.value("products", Json())));
        });
    NativeBridge::ask("WP8IAP-callLoadOnlineProducts");
}

void ZBWindowsPhoneIAP::purchase(const std::string& productId) {
    requests_.start({.onTick = [productId] {
        NativeBridge::ask("WP8IAP-callPurchaseProduct", {{"productId", productId}});
    }});
}

void ZBWindowsPhoneIAP::restore(Callback<void()>) {
    requests_.start({.onTick = [] { NativeBridge::ask("WP8IAP-callRestorePurchases"); }});
}

void ZBWindowsPhoneIAP::finishTransaction(const Transaction& transaction) {
    NativeBridge::ask("WP8IAP-callFinishTransaction", {{"productId", transaction.productIdentifier},
                                                       {"purchaseToken", transaction.purchaseToken}});
}
