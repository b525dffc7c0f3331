// Amazon's app store. The native code of the game's phone version provides the plug-in:
//
//     NativePlugin<AmazonStorePlugin>::provide(kAmazonStorePlugin, std::make_shared<MyPlugin>());
#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "platform/Callback.h"
#include "zblibrary/economy/StoreAdapter.h"

inline constexpr auto kAmazonStorePlugin = "ZBNAmazonIAP";

// Results arrive later, through the callbacks. A restored product is reported like a purchase.
class AmazonStorePlugin {
public:
    struct Purchase {
        std::string prodId;
        std::string status;  // "SUCCESSFUL", "ALREADY_ENTITLED" or the reason of a failure
        std::string purchaseToken{};
    };

    virtual ~AmazonStorePlugin() = default;
    virtual void init(Callback<void(const Purchase&)> onPurchase) = 0;
    virtual void loadItems(const std::vector<std::string>& productIds,
                           StoreAdapter::ProductsListener onItems) = 0;
    virtual void purchase(const std::string& productId) = 0;
    virtual void restore() = 0;

    // Called when the purchase is delivered and saved. Until then, the plug-in must report the purchase again
    // whenever the game starts.
    virtual void finish(const std::string& purchaseToken) = 0;
};

class ZBAmazonIAP : public StoreAdapter {
public:
    explicit ZBAmazonIAP(std::shared_ptr<AmazonStorePlugin> plugin) : plugin_(std::move(plugin)) {}

    bool canMakePurchases() const override { return true; }
    void init(TransactionListener listener) override {
        plugin_->init([listener = std::move(listener)](const AmazonStorePlugin::Purchase& purchase) {
            const bool isOwned = purchase.status == "SUCCESSFUL" || purchase.status == "ALREADY_ENTITLED";
            listener({.state = isOwned ? Transaction::State::kPurchased : Transaction::State::kCancelled,
                      .productIdentifier = purchase.prodId,
                      .purchaseToken = purchase.purchaseToken});
        });
    }
    void loadProducts(const std::vector<std::string>& productIds, ProductsListener listener) override {
        plugin_->loadItems(productIds, std::move(listener));
    }
    void purchase(const std::string& productId) override { plugin_->purchase(productId); }
    void restore(Callback<void()>) override { plugin_->restore(); }  // the plug-in doesn't report the end
    void finishTransaction(const Transaction& transaction) override {
        if (transaction.state == Transaction::State::kPurchased) plugin_->finish(transaction.purchaseToken);
    }

private:
    std::shared_ptr<AmazonStorePlugin> plugin_;
};
