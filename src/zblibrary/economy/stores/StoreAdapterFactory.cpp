#include "zblibrary/economy/stores/StoreAdapterFactory.h"

#include <string>
#include <utility>

#include "platform/Errors.h"
#include "platform/Timer.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/device/ZBDevices.h"
#include "zblibrary/economy/stores/DesktopStore.h"
#include "zblibrary/economy/stores/ZBAmazonIAP.h"
#include "zblibrary/economy/stores/ZBGoogleIAPv3.h"
#include "zblibrary/economy/stores/ZBWindowsPhoneIAP.h"

namespace {

// Used on phones if no other store is available. Responds with an empty product list, so that a player who
// wants to buy gets the message "Product not available" at once and not after the time-out.
class UnavailableStore : public StoreAdapter {
public:
    bool canMakePurchases() const override { return false; }
    void init(TransactionListener) override {}
    void loadProducts(const std::vector<std::string>&, ProductsListener listener) override {
        response_ = ServiceTimer({.onTick = [listener = std::move(listener)] { listener({}); }});
    }
    void purchase(const std::string&) override {}
    void restore(Callback<void()>) override {}

private:
    ServiceTimer response_;
};

std::shared_ptr<StoreAdapter> createDeviceStore(ZBStore store) {
    if (auto provided = NativePlugin<StoreAdapter>::findShared(kStorePlugin)) return provided;
    const Platform device = ZBDevices::platform();
    if (!device.android && !device.ios && !device.winphone) return std::make_shared<DesktopStore>();
    if (store == ZBStore::kMicrosoft) return std::make_shared<ZBWindowsPhoneIAP>();
    if (store == ZBStore::kAmazon)
        Errors::warn(std::string("There is no native plug-in ") + kAmazonStorePlugin);
    return std::make_shared<UnavailableStore>();
}

}  // namespace

std::shared_ptr<StoreAdapter> createStoreAdapter(ZBStore store) {
    if (store == ZBStore::kAmazon)
        if (auto plugin = NativePlugin<AmazonStorePlugin>::findShared(kAmazonStorePlugin))
            return std::make_shared<ZBAmazonIAP>(std::move(plugin));
    if (store == ZBStore::kGoogle)
        if (auto billing = NativePlugin<StoreAdapter>::findShared(kGoogleBillingPlugin))
            return std::make_shared<ZBGoogleIAPv3>(std::move(billing), createDeviceStore(store));
    return createDeviceStore(store);
}
