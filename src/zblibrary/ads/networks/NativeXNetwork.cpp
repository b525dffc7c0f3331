#include "zblibrary/ads/networks/NativeXNetwork.h"

#include <stdexcept>
#include <utility>

#include "zblibrary/core/AdNotifications.h"
#include "zblibrary/device/NativePlugin.h"

NativeXNetwork::NativeXNetwork() : plugin_(NativePlugin<DeviceAdsPlugin>::find("ads")) {}

bool NativeXNetwork::init(const Json& params, const Callbacks& callbacks) {
    if (callbacks.close) callbacks_ = callbacks;
    if (isStarted_) return true;
    const auto id = params.find("appId");
    if (id == params.end() || id->is_null()) throw std::invalid_argument("ZBNativeX requires appId");
    if (plugin_) plugin_->init("nativex", id->is_string() ? id->get<std::string>() : toText(*id));
    return isStarted_ = plugin_;
}

void NativeXNetwork::prepareInterstitial(const std::string& screen, OnPrepared onPrepared) {
    if (const Ad ready = prepared_[screen]; ready || !plugin_) return onPrepared(ready);
    queue_.push_back({screen, std::move(onPrepared)});
    loadNext();
}

void NativeXNetwork::loadNext() {
    if (isLoading_ || queue_.empty()) return;
    isLoading_ = true;
    current_ = std::move(queue_.front());
    queue_.pop_front();
    // Load in a later frame, so that the plug-in can't respond during this call.
    deferredLoad_ = ServiceTimer({.onTick = [this] { load(); }});
}

void NativeXNetwork::load() {
    const WeakRef<NativeXNetwork> self(this);
    plugin_->load(current_.placement, {.onLoaded =
                                           [self, number = loadCount_](bool isError) {
                                               // Ignore repeated reports.
                                               if (self && number == self->loadCount_)
                                                   self->onLoaded(isError);
                                           },
                                       .onExpired =
                                           [self](const std::string& placement) {
                                               if (self) self->onExpired(placement);
                                           }});
}

void NativeXNetwork::onLoaded(bool isError) {
    isLoading_ = false;
    ++loadCount_;
    const Request request = std::exchange(current_, {});
    Ad ad;
    if (!isError)
        prepared_[request.placement] = ad = std::make_shared<Interstitial>(Interstitial{request.placement});
    const WeakRef<NativeXNetwork> self(this);
    request.onPrepared(ad);
    if (self && !isShowing_) loadNext();
}

void NativeXNetwork::onExpired(const std::string& placement) {
    const Ad expired = std::exchange(prepared_[placement], nullptr);
    if (expired) callbacks_.invalidate(expired);
}

void NativeXNetwork::displayInterstitial(const Ad& ad, const std::string&) {
    if (!ad || !std::exchange(prepared_[ad->screen], nullptr)) return;
    const WeakRef<NativeXNetwork> self(this);
    plugin_->show(ad->screen, {.onShown =
                                   [self](const std::string& placement) {
                                       if (!self) return;
                                       self->isShowing_ = true;
                                       self->prepared_.erase(placement);
                                   },
                               .onDismissed =
                                   [self] {
                                       if (self) self->onDismissed();
                                   },
                               .onAudio =
                                   [self] {
                                       if (self) self->hasSound_ = true;
                                       ZBNotification::announce(kZBAdsWillStartVideo);
                                   }});
}

void NativeXNetwork::onDismissed() {
    const WeakRef<NativeXNetwork> self(this);
    const bool hadSound = std::exchange(hasSound_, false);
    if (std::exchange(isShowing_, false)) {
        callbacks_.close();
        if (self) loadNext();
    }
    if (hadSound) ZBNotification::announce(kZBAdsDidStopVideo);
}
