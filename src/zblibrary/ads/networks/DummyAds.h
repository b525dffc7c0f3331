// Placeholders that show where real ads would appear. Tapping a banner or an interstitial opens
// `ZBAdsConfig::placeholderUrl`.
#pragma once

#include <map>
#include <string>
#include <utility>

#include "platform/Callback.h"
#include "platform/Node.h"
#include "platform/Timer.h"
#include "zblibrary/ads/AdNetwork.h"
#include "zblibrary/core/ZBMath.h"
#include "zblibrary/motion/Tasks.h"

class DummyBanner : public AdNetwork, private BannerNetwork {
public:
    explicit DummyBanner(std::string linkUrl) : linkUrl_(std::move(linkUrl)) {}

    bool init(const Json&, const Callbacks&) override { return true; }
    BannerNetwork* banners() override { return this; }

private:
    void showBanner(const BannerLayout& layout, Callback<void(bool)> onLoaded) override;
    void hideBanner() override;

    const std::string linkUrl_;
    WeakRef<Group> banner_;
};

class DummyInterstitial : public AdNetwork, private InterstitialNetwork {
public:
    explicit DummyInterstitial(std::string linkUrl) : linkUrl_(std::move(linkUrl)) {}

    bool init(const Json&, const Callbacks& callbacks) override;
    InterstitialNetwork* interstitials() override { return this; }

private:
    void prepareInterstitial(const std::string& screen, OnPrepared onPrepared) override;
    void displayInterstitial(const Ad& ad, const std::string& screen) override;
    Ad getPreparedInterstitial(const std::string& screen) override { return prepared_[screen]; }
    bool validateCache(const Ad& ad) override;

    const std::string linkUrl_;
    Callback<void()> onClose_;
    std::map<std::string, Ad> prepared_;  // by screen
    Tasks<ServiceTimer> preparing_;
    Random random_{std::random_device{}()};
};

// Shows a countdown of five seconds instead of a video. The next video is available 20 seconds
// after the last one was started.
class DummyIncentivizedInterstitial : public AdNetwork, private IncentivizedNetwork {
public:
    bool init(const Json&, const Callbacks&) override { return true; }
    IncentivizedNetwork* videos() override { return this; }

private:
    bool hasOfferAvailable() const override { return !loading_.isRunning(); }
    void showIncentivizedInterstitial(Callback<void(bool)> onClose, bool showCloseButton) override;

    ServiceTimer loading_;
};
