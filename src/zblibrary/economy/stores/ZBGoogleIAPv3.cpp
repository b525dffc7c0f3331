#include "zblibrary/economy/stores/ZBGoogleIAPv3.h"

#include <exception>

#include "zblibrary/analytics/ZBAnalytics.h"

void ZBGoogleIAPv3::init(TransactionListener listener) {
    listener_ = std::move(listener);
    const auto onTransaction = [self = WeakRef(*this)](const Transaction& transaction) {
        if (!self) return;
        self->purchaseTimeout_.cancel();
        self->listener_(transaction);
    };
    try {
        return store_->init(onTransaction);
    } catch (const std::exception& error) {
        if (!fallbackStore_) throw;
        ZBAnalytics::sendErrorHit(std::string("Could't load Google IAP v3: ") + error.what());
    }
    store_ = std::exchange(fallbackStore_, nullptr);
    store_->init(onTransaction);
}

void ZBGoogleIAPv3::purchase(const std::string& productId) {
    if (purchaseTimeout_.isRunning()) {  // the plug-in wouldn't respond to a second purchase
        refusals_.start({.onTick = [this, productId] { refuse(productId); }});
        return;
    }
    store_->purchase(productId);
    purchaseTimeout_ = ServiceTimer({.duration = kStoreTimeout});
}

void ZBGoogleIAPv3::refuse(const std::string& productId) {
    const WeakRef<ZBGoogleIAPv3> self(*this);
    isRefusing_ = true;
    listener_({.state = Transaction::State::kCancelled, .productIdentifier = productId});
    if (self) isRefusing_ = false;
}
