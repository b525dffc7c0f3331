// Three ad networks with the older interface. They need their native plug-ins, and show no ads without them.
// Use zblibrary/ads/networks/AdNetworks.h instead.
#pragma once

#include "old/ads/OlderAdNetwork.h"
#include "platform/Callback.h"
#include "platform/Geometry.h"
#include "zblibrary/ads/networks/AdPlugin.h"

namespace old::ads {

// The native plug-in of an older ad network, with functions that newer plug-ins don't have.
class OlderAdPlugin : public AdPlugin {
public:
    virtual void registerDidClickCallback(Callback<void()>) {}
    virtual void registerDidCloseCallback(Callback<void()>) {}
    virtual void registerAdsLoadedCallback(Callback<void(bool isLoaded, const std::string& type)>) {}
    virtual void interstitialEnabled(bool) {}
};

// Shows all banners at the left edge of the screen.
class ZBFlurryAds : public OlderAdNetwork {
public:
    void init(const Json& info, Callback<void()> onClick = {}, Callback<void()> onClose = {}) override;
    void showInterstitial(const std::string& screen, Callback<void(bool)> onLoaded) override;
    void cacheScreen(const std::string& screen) override;
    void interstitialEnabled(bool isEnabled) override;
    void showBanner(const BannerLayout& layout, Callback<void(bool)> onLoaded) override;
    void hideBanner() override;

private:
    bool isStarted_ = false;
    Json bannerId_, interstitialId_;
    std::string bannerPosition_ = "TopBanner";
    Callback<void()> onClick_, onClose_;
    Callback<void(bool)> onBannerLoaded_, onInterstitialLoaded_;
};

// Never calls `onClick` and `onClose`.
class ZBLeadbolt : public OlderAdNetwork {
public:
    void init(const Json& info, Callback<void()> onClick = {}, Callback<void()> onClose = {}) override;
    void showInterstitial(const std::string& screen, Callback<void(bool)> onLoaded) override;
    void cacheScreen(const std::string& screen) override;
    void interstitialEnabled(bool isEnabled) override;

private:
    bool isStarted_ = false;
    Callback<void(bool)> onInterstitialLoaded_;
};

// Starts its plug-in again at every `init`. Never calls `onClick` and `onClose`.
class ZBMobclix : public OlderAdNetwork {
public:
    void init(const Json& info, Callback<void()> onClick = {}, Callback<void()> onClose = {}) override;
    void showBanner(const BannerLayout& layout, Callback<void(bool)> onLoaded) override;
    void hideBanner() override;

private:
    Size banner_{320, 50};  // points
    Callback<void(bool)> onBannerLoaded_;
};

}  // namespace old::ads
