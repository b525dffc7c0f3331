// The store on desktops. It lists all store products with invented prices, asks the player to confirm, and
// delivers without charging anything.
#pragma once

#include "platform/Callback.h"
#include "platform/Timer.h"
#include "zblibrary/economy/StoreAdapter.h"
#include "zblibrary/motion/Tasks.h"

class DesktopStore : public StoreAdapter {
public:
    bool canMakePurchases() const override { return true; }
    void init(TransactionListener listener) override;
    void loadProducts(const std::vector<std::string>& productIds, ProductsListener listener) override;
    void purchase(const std::string& productId) override;
    void restore(Callback<void()> onEnd) override;

private:
    TransactionListener listener_;
    Tasks<ServiceTimer> responses_;
};
