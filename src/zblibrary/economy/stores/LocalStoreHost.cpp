#include "zblibrary/economy/stores/LocalStoreHost.h"

#include <fmt/core.h>

#include <algorithm>
#include <map>

#include "platform/Dialog.h"
#include "zblibrary/economy/ZBProducts.h"

namespace {

constexpr const char* kPrices[] = {"0.99", "1.99", "4.99", "9.99", "19.99"};

std::string titleOf(const Product& product) {
    if (product.unitName.empty() || product.purchaseCredits.empty()) return "this item";
    return fmt::format("{} {}", product.purchaseCredits[0].quantity, product.unitName);
}

// The more of the same credit, the dearer.
std::vector<OnlineProduct> priceList() {
    std::map<std::string, std::vector<const Product*>> byCredit;
    for (const std::string& id : ZBProducts::getIAPProductsList()) {
        const Product* product = ZBProducts::getProductForId(id);
        byCredit[product->purchaseCredits.empty() ? "" : product->purchaseCredits[0].name].push_back(product);
    }
    std::vector<OnlineProduct> list;
    for (auto& [credit, products] : byCredit) {
        std::ranges::sort(products, [&](const Product* a, const Product* b) {
            return a->purchasedCreditsOfType(credit) < b->purchasedCreditsOfType(credit);
        });
        for (size_t i = 0; i < products.size(); ++i) {
            const std::string price = kPrices[std::min(i, std::size(kPrices) - 1)];
            list.push_back({.productIdentifier = products[i]->productId,
                            .title = titleOf(*products[i]),
                            .price = price,
                            .localizedPrice = "$" + price});
        }
    }
    return list;
}

void tell(Transaction::State state, const std::string& productId) {
    ZBNotification::notify(StoreHost::kTransaction, {.state = state, .productIdentifier = productId});
}

}  // namespace

LocalStoreHost::LocalStoreHost()
    : load_(ZBNotification::listen(StoreHost::kCallLoadOnlineProducts,
                                   [this] {
                                       answers_.start({.onTick = [] {
                                           ZBNotification::notify(StoreHost::kLoadedProducts, priceList());
                                       }});
                                   })),
      purchase_(ZBNotification::listen(StoreHost::kCallPurchaseProduct,
                                       [this](const std::string& productId) { ask(productId); })),
      restore_(ZBNotification::listen(StoreHost::kCallRestorePurchases, [this] { restore(); })) {}

void LocalStoreHost::ask(const std::string& productId) {
    const auto list = priceList();
    const auto product =
        std::ranges::find_if(list, [&](auto& each) { return each.productIdentifier == productId; });
    if (product == list.end()) return tell(Transaction::State::kCancelled, productId);
    const bool consumable = ZBProducts::getProductForId(productId)->consumable;
    Dialog::show({.title = "Buy " + product->title + "?",
                  .message = fmt::format("The price would be {}. There is no store here: nothing is charged.",
                                         product->localizedPrice),
                  .buttons = {"Cancel", "Buy"},
                  .refusal = 1,
                  .onClose = [productId, consumable](int button) {
                      if (button != 2) return tell(Transaction::State::kCancelled, productId);
                      tell(Transaction::State::kPurchased, productId);
                      if (consumable) tell(Transaction::State::kConsumed, productId);
                  }});
}

void LocalStoreHost::restore() {
    for (const std::string& id : ZBProducts::getIAPProductsList()) {
        const Product* product = ZBProducts::getProductForId(id);
        if (!product->consumable && product->getPurchaseCount() > 0) tell(Transaction::State::kRestored, id);
    }
    ZBNotification::notify(StoreHost::kRestoredPurchases);
}
