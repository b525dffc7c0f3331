#include "zblibrary/economy/stores/ZBWindowsPhoneIAP.h"

#include <string_view>
#include <utility>

#include "zblibrary/device/PhoneHost.h"

namespace {

// Empty when the host leaves it out.
std::string textFrom(const Json& record, const char* field) {
    const auto found = record.find(field);
    return found != record.end() && found->is_string() ? found->get<std::string>() : "";
}

Transaction::State stateNamed(std::string_view name) {
    using enum Transaction::State;
    if (name == "purchased") return kPurchased;
    if (name == "restored") return kRestored;
    if (name == "failed") return kFailed;
    if (name == "cancelled") return kCancelled;
    if (name == "consumed") return kConsumed;
    return kOther;
}

Transaction transactionFrom(const Json& record) {
    const auto isError = record.find("isError");
    return {.state = stateNamed(textFrom(record, "state")),
            .productIdentifier = textFrom(record, "productIdentifier"),
            .errorString = textFrom(record, "errorString"),
            .isError = isError != record.end() && *isError == true,
            .purchaseToken = textFrom(record, "purchaseToken")};
}

std::vector<OnlineProduct> productsFrom(const Json& list) {
    std::vector<OnlineProduct> products;
    for (const Json& record : list)
        products.push_back({.productIdentifier = textFrom(record, "productIdentifier"),
                            .title = textFrom(record, "title"),
                            .description = textFrom(record, "description"),
                            .price = textFrom(record, "price"),
                            .localizedPrice = textFrom(record, "localizedPrice")});
    return products;
}

}  // namespace

void ZBWindowsPhoneIAP::init(TransactionListener listener) {
    transactions_ =
        PhoneHost::on("WP8IAP-transactionEvent", [listener = std::move(listener)](const Json& fields) {
            listener(transactionFrom(fields.at("transaction")));
        });
    PhoneHost::ask("WP8IAP-callInitStore");
}

void ZBWindowsPhoneIAP::loadProducts(const std::vector<std::string>&, ProductsListener listener) {
    products_ =
        PhoneHost::on("WP8IAP-loadedProductsEvent", [listener = std::move(listener)](const Json& fields) {
            listener(productsFrom(fields.value("products", Json())));
        });
    PhoneHost::ask("WP8IAP-callLoadOnlineProducts");
}

void ZBWindowsPhoneIAP::purchase(const std::string& productId) {
    requests_.start({.onTick = [productId] {
        PhoneHost::ask("WP8IAP-callPurchaseProduct", {{"productId", productId}});
    }});
}

void ZBWindowsPhoneIAP::restore(Callback<void()>) {
    requests_.start({.onTick = [] { PhoneHost::ask("WP8IAP-callRestorePurchases"); }});
}

void ZBWindowsPhoneIAP::finishTransaction(const Transaction& transaction) {
    PhoneHost::ask("WP8IAP-callFinishTransaction", {{"productId", transaction.productIdentifier},
                                                    {"purchaseToken", transaction.purchaseToken}});
}
