// Full-screen ads of the ad network "nativex". Loads one ad at a time.
#pragma once

#include <deque>
#include <map>
#include <string>

#include "platform/Callback.h"
#include "platform/Timer.h"
#include "platform/WeakRef.h"
#include "zblibrary/ads/AdNetwork.h"

// Native plug-in "ads"; see NativePlugin.h. `provider` is the name of an ad network. Results arrive later,
// through the listeners.
class DeviceAdsPlugin {
public:
    virtual ~DeviceAdsPlugin() = default;
    virtual void init(const std::string& provider, const std::string& appId) = 0;

    struct LoadListeners {
        Callback<void(bool isError)> onLoaded;
        Callback<void(const std::string& placement)> onExpired;
    };
    virtual void load(const std::string& placement, LoadListeners listeners) = 0;

    struct ShowListeners {
        Callback<void(const std::string& placement)> onShown;
        Callback<void()> onDismissed;
        Callback<void()> onAudio;  // before the ad plays sound
    };
    virtual void show(const std::string& placement, ShowListeners listeners) = 0;
};

class NativeXNetwork : public AdNetwork, public Referable, private InterstitialNetwork {
public:
    NativeXNetwork();

    bool init(const Json& params, const Callbacks& callbacks) override;
    InterstitialNetwork* interstitials() override { return this; }

private:
    struct Request {
        std::string placement;
        OnPrepared onPrepared;
    };

    void prepareInterstitial(const std::string& screen, OnPrepared onPrepared) override;
    void displayInterstitial(const Ad& ad, const std::string& screen) override;
    Ad getPreparedInterstitial(const std::string& screen) override { return prepared_[screen]; }

    void loadNext();
    void load();
    void onLoaded(bool isError);
    void onExpired(const std::string& placement);
    void onDismissed();

    DeviceAdsPlugin* plugin_;
    bool isStarted_ = false;
    Callbacks callbacks_;
    std::map<std::string, Ad> prepared_;  // by screen
    std::deque<Request> queue_;
    Request current_;
    bool isLoading_ = false;
    int loadCount_ = 0;  // completed loads
    bool isShowing_ = false;
    bool hasSound_ = false;  // kZBAdsWillStartVideo was sent, so kZBAdsDidStopVideo must follow
    ServiceTimer deferredLoad_;
};
