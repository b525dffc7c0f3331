// Simulates a store for tests of the game. Real stores suspend the game while their dialog is open. So this
// store sends Event::kSuspend before its dialog and Event::kResume after it.
#pragma once

#include <map>

#include "platform/Callback.h"
#include "platform/Timer.h"
#include "zblibrary/core/ZBMath.h"
#include "zblibrary/economy/StoreAdapter.h"
#include "zblibrary/motion/Tasks.h"

class ZBDummyStore : public StoreAdapter {
public:
    bool canMakePurchases() const override { return true; }
    void init(TransactionListener listener) override;
    void loadProducts(const std::vector<std::string>& productIds, ProductsListener listener) override;
    void purchase(const std::string& productId) override;
    void restore(Callback<void()> onEnd) override;

private:
    void respondLater(Callback<void()> response);

    TransactionListener listener_;
    std::map<std::string, bool> consumable_;  // whether a listed product is consumable, by productId
    Random random_{std::random_device{}()};
    Tasks<ServiceTimer> responses_;
};
