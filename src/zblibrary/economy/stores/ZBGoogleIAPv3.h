// Google's billing. The native code of the game's phone version provides a plug-in that is a StoreAdapter:
//
//     NativePlugin<StoreAdapter>::provide(kGoogleBillingPlugin, std::make_shared<MyBilling>());
//
// While a purchase waits for a response, other purchases are cancelled. If the plug-in's `init` throws, the
// next available store in StoreAdapterFactory.h is used instead.
#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "platform/Timer.h"
#include "platform/WeakRef.h"
#include "zblibrary/economy/StoreAdapter.h"
#include "zblibrary/motion/Tasks.h"

inline constexpr auto kGoogleBillingPlugin = "GoogleIAPv3";

class ZBGoogleIAPv3 : public StoreAdapter, public Referable {
public:
    ZBGoogleIAPv3(std::shared_ptr<StoreAdapter> billing, std::shared_ptr<StoreAdapter> fallbackStore)
        : store_(std::move(billing)), fallbackStore_(std::move(fallbackStore)) {}

    bool canMakePurchases() const override { return store_->canMakePurchases(); }
    void init(TransactionListener listener) override;
    void loadProducts(const std::vector<std::string>& productIds, ProductsListener listener) override {
        store_->loadProducts(productIds, std::move(listener));
    }
    void purchase(const std::string& productId) override;
    void restore(Callback<void()> onEnd) override { store_->restore(std::move(onEnd)); }
    void finishTransaction(const Transaction& transaction) override {
        if (!isRefusing_) store_->finishTransaction(transaction);
    }
    bool consumePurchase(const std::string& productId) override { return store_->consumePurchase(productId); }

private:
    void refuse(const std::string& productId);

    std::shared_ptr<StoreAdapter> store_;
    std::shared_ptr<StoreAdapter> fallbackStore_;  // null after it has replaced `store_`
    TransactionListener listener_;
    ServiceTimer purchaseTimeout_;  // runs while a purchase waits for a response
    Tasks<ServiceTimer> refusals_;
    // True while `refuse` reports a cancelled purchase. This purchase was never sent to `store_`, so
    // `finishTransaction` must not confirm it there.
    bool isRefusing_ = false;
};
