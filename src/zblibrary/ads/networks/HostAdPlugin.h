// The software of an advertising network that lives in the phone's host: each call becomes an event for it,
// and what it tells reaches the callbacks.
#pragma once

#include <memory>
#include <vector>

#include "platform/Callback.h"
#include "zblibrary/ads/networks/AdPlugin.h"
#include "zblibrary/device/NativeBridge.h"

class HostAdPlugin : public AdPlugin {
public:
    struct Params {
        std::string prefix;  // of every event
        std::string closedEvent = "didCloseEvent";
        bool hasNumericIds = false;  // of its ads
        Json onPhone = "phone";      // how it is told that a banner is for a phone
    };
    explicit HostAdPlugin(Params params) : params_(std::move(params)) {}

    static std::unique_ptr<AdPlugin> newAdExchange();  // numbered from 1, in the order in which they are made
    static std::unique_ptr<AdPlugin> newInMobi();
    static std::unique_ptr<AdPlugin> newSmaato();

    void init(const Json& ids) override;
    void setAutorefresh(bool isOn) override { ask("callSetAutorefresh", {{"enabled", isOn}}); }

    void showBanner(const Banner& banner) override;
    void hideBanner() override { ask("callHideBanner"); }
    void registerBannerLoadedCallback(Callback<void(bool)> callback) override;
    void registerBlockInterface(Callback<void()> callback) override;

    void cacheInterstitial(const std::string&) override { ask("callCacheInterstitial"); }
    void showInterstitial(const std::string&) override { ask("callShowInterstitial"); }
    bool hasInterstitialReady(const std::string&) override { return ask("callHasInterstitialReady") == true; }
    void registerInterstitialLoadedCallback(OnInterstitial callback) override;
    void registerInterstitialClosedCallback(Callback<void()> callback) override;

private:
    Json ask(const char* event, const Json& fields = Json::object()) const {
        return NativeBridge::ask(params_.prefix + event, fields);
    }
    void on(const std::string& event, Callback<void(const Json&)> listener) {
        subscriptions_.push_back(NativeBridge::on(params_.prefix + event, std::move(listener)));
    }

    Params params_;
    std::vector<Subscription> subscriptions_;
};
