// Three networks of the earlier service over their plug-ins. Without one they do nothing.
#pragma once

#include "old/ads/OlderAdNetwork.h"
#include "platform/Geometry.h"
#include "zblibrary/ads/networks/AdPlugin.h"

namespace old::ads {

// What these plug-ins have besides.
class OlderAdPlugin : public AdPlugin {
public:
    virtual void registerDidClickCallback(std::function<void()>) {}
    virtual void registerDidCloseCallback(std::function<void()>) {}
    virtual void registerAdsLoadedCallback(std::function<void(bool isLoaded, const std::string& type)>) {}
    virtual void interstitialEnabled(bool) {}
};

// Places every banner at the left edge.
class ZBFlurryAds : public OlderAdNetwork {
public:
    void init(const Json& info, std::function<void()> onClick = {},
              std::function<void()> onClose = {}) override;
    void showInterstitial(const std::string& screen, std::function<void(bool)> onLoaded) override;
    void cacheScreen(const std::string& screen) override;
    void interstitialEnabled(bool isEnabled) override;
    void showBanner(const BannerPlace& place, std::function<void(bool)> onLoaded) override;
    void hideBanner() override;

private:
    bool isStarted_ = false;
    Json bannerId_, interstitialId_;
    std::string bannerPosition_ = "TopBanner";
    std::function<void(bool)> onBanner_, onInterstitial_;
};

// Never tells of clicks and closings.
class ZBLeadbolt : public OlderAdNetwork {
public:
    void init(const Json& info, std::function<void()> onClick = {},
              std::function<void()> onClose = {}) override;
    void showInterstitial(const std::string& screen, std::function<void(bool)> onLoaded) override;
    void cacheScreen(const std::string& screen) override;
    void interstitialEnabled(bool isEnabled) override;

private:
    bool isStarted_ = false;
    std::function<void(bool)> onInterstitial_;
};

// Starts its plug-in at every `init`.
class ZBMobclix : public OlderAdNetwork {
public:
    void init(const Json& info, std::function<void()> onClick = {},
              std::function<void()> onClose = {}) override;
    void showBanner(const BannerPlace& place, std::function<void(bool)> onLoaded) override;
    void hideBanner() override;

private:
    Size banner_{320, 50};  // points
    std::function<void(bool)> onBanner_;
};

}  // namespace old::ads
