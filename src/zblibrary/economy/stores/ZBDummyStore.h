// A store for trying purchases out in debug builds: it answers late, and behind the program's back, like a
// real one.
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
    std::map<std::string, bool> consumable_;  // by store identifier, of the products that were asked for
    Random random_{std::random_device{}()};
    Tasks<ServiceTimer> responses_;
};
