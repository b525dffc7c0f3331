// An ad network whose SDK runs in the host: the native phone app that contains the game; see NativeBridge.h.
// The functions send events to the host, and the host's events call the callbacks.
#pragma once

#include <memory>
#include <vector>

#include "platform/Callback.h"
#include "zblibrary/ads/networks/AdPlugin.h"
#include "zblibrary/device/NativeBridge.h"

class NativeBridgeAdPlugin : public AdPlugin {
public:
    struct Params {
        std::string prefix;  // start of all event names
        std::string closedEvent = "didCloseEvent";
        bool hasNumericIds = false;  // sends bannerId and interstitialId as numbers
        Json onPhone = "phone";      // sent with each "callShowBanner" event; Smaato needs `true` instead
    };
    explicit NativeBridgeAdPlugin(Params params) : params_(std::move(params)) {}

    static std::unique_ptr<AdPlugin> newAdExchange();  // a separate plug-in for "adx-1", "adx-2" and so on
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
