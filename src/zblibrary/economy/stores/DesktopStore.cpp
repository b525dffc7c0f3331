#include "zblibrary/economy/stores/DesktopStore.h"

#include <fmt/core.h>

#include <algorithm>
#include <map>
#include <utility>

#include "platform/Dialog.h"
#include "zblibrary/economy/ZBProducts.h"

namespace {

constexpr const char* kPrices[] = {"0.99", "1.99", "3.49", "6.99", "12.99"};

std::string titleOf(const Product& product) {
    if (product.unitName.empty() || product.purchaseCredits.empty()) return "this item";
    return fmt::format("{} {}", product.purchaseCredits[0].quantity, product.unitName);
}

// Invents the prices, because desktops have no real store. Among products that grant the same credit, such as
// coins, the smallest amount gets the lowest price.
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

}  // namespace

void DesktopStore::init(TransactionListener listener) { listener_ = std::move(listener); }

void DesktopStore::loadProducts(const std::vector<std::string>&, ProductsListener listener) {
    responses_.start({.onTick = [listener = std::move(listener)] { listener(priceList()); }});
}

void DesktopStore::purchase(const std::string& productId) {
    const auto list = priceList();
    const auto product = std::ranges::find(list, productId, &OnlineProduct::productIdentifier);
    const auto respond = [listener = listener_, productId](int button) {
        using enum Transaction::State;
        listener({.state = button == 2 ? kPurchased : kCancelled, .productIdentifier = productId});
    };
    if (product == list.end()) return responses_.start({.onTick = [respond] { respond(0); }});
    Dialog::show({.title = "Buy " + product->title + "?",
                  .message = fmt::format(
                      "The price is {}, but this version of the game has no store. You won't be charged.",
                      product->localizedPrice),
                  .buttons = {"Cancel", "Buy"},
                  .secondaryButton = 1,
                  .onClose = respond});
}

void DesktopStore::restore(Callback<void()> onEnd) {
    responses_.start({.onTick = [listener = listener_, onEnd = std::move(onEnd)] {
        std::vector<std::string> bought = ZBProducts::getIAPProductsList();
        std::erase_if(bought, [](const std::string& id) {
            const Product* product = ZBProducts::getProductForId(id);
            return product->consumable || product->getPurchaseCount() <= 0;
        });
        for (const std::string& id : bought)
            listener({.state = Transaction::State::kRestored, .productIdentifier = id});
        onEnd();
        Dialog::show({.title = "Restore Purchases",
                      .message = bought.empty() ? "There are no purchases to restore."
                                                : "Your purchases have been restored.",
                      .buttons = {"OK"}});
    }});
}
