#include "zblibrary/economy/stores/StoreOfBuild.h"

#include <utility>

#include "platform/Timer.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/device/ZBDevices.h"
#include "zblibrary/economy/stores/LocalStore.h"
#include "zblibrary/economy/stores/ZBWindowsPhoneIAP.h"

namespace {

// Its list is empty, so that the player is told at once.
class ClosedStore : public StoreAdapter {
public:
    bool canMakePurchases() const override { return false; }
    void init(TransactionListener) override {}
    void loadProducts(const std::vector<std::string>&, ProductsListener listener) override {
        answer_ = ServiceTimer({.onTick = [listener = std::move(listener)] { listener({}); }});
    }
    void purchase(const std::string&) override {}
    void restore(Callback<void()>) override {}

private:
    ServiceTimer answer_;
};

}  // namespace

std::shared_ptr<StoreAdapter> storeOfBuild(ZBStore store) {
    if (auto provided = NativePlugin<StoreAdapter>::share(kStorePlugin)) return provided;
    const Platform device = ZBDevices::platform();
    if (!device.android && !device.ios && !device.winphone) return std::make_shared<LocalStore>();
    if (store == ZBStore::kMicrosoft) return std::make_shared<ZBWindowsPhoneIAP>();
    return std::make_shared<ClosedStore>();
}
