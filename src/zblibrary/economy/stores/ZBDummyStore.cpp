#include "zblibrary/economy/stores/ZBDummyStore.h"

#include <utility>

#include "platform/Application.h"
#include "platform/Dialog.h"
#include "platform/Errors.h"
#include "zblibrary/economy/ZBProducts.h"

void ZBDummyStore::init(TransactionListener listener) {
    Errors::warn("WARNING: using ZBDummyStore");
    consumable_.clear();
    listener_ = std::move(listener);
}

void ZBDummyStore::loadProducts(const std::vector<std::string>& productIds, ProductsListener listener) {
    respondLater([this, productIds, listener = std::move(listener)] {
        for (const std::string& id : productIds) {
            const Product* product = ZBProducts::getProductForId(id);
            consumable_[id] = product && product->consumable;
        }
        std::vector<OnlineProduct> products;
        for (const auto& [id, consumable] : consumable_)
            products.push_back({.productIdentifier = id,
                                .title = "Product '" + id + "'",
                                .description = "N/A",
                                .price = "0.00",
                                .localizedPrice = "R$ 12,34"});
        listener(products);
    });
}

void ZBDummyStore::purchase(const std::string& productId) {
    respondLater([this, productId] {
        Application::emit(Application::Event::kSuspend);
        Dialog::show(
            {.title = "ZBDummyStore",
             .message = "Confirm purchase for '" + productId + "'",
             .buttons = {"Buy", "Cancel"},
             .secondaryButton = 2,
             .onClose = [listener = listener_, productId](int button) {
                 Application::emit(Application::Event::kResume);
                 using enum Transaction::State;
                 listener({.state = button == 1 ? kPurchased : kCancelled, .productIdentifier = productId});
             }});
    });
}

void ZBDummyStore::restore(Callback<void()> onEnd) {
    respondLater([known = consumable_, listener = listener_, onEnd = std::move(onEnd)] {
        for (const auto& [id, consumable] : known)
            if (!consumable) listener({.state = Transaction::State::kRestored, .productIdentifier = id});
        onEnd();
    });
}

void ZBDummyStore::respondLater(Callback<void()> response) {
    const int delay = std::uniform_int_distribution(500, 1500)(random_);  // ms
    responses_.start({.duration = static_cast<double>(delay), .onTick = std::move(response)});
}
