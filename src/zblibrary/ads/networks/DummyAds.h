// Ads for nothing, to see where real ones would come.
#pragma once

#include "platform/Node.h"
#include "platform/Timer.h"
#include "zblibrary/ads/BannerNetwork.h"
#include "zblibrary/ads/IncentivizedNetwork.h"
#include "zblibrary/ads/InterstitialNetwork.h"
#include "zblibrary/core/ZBMath.h"
#include "zblibrary/motion/Tasks.h"

class DummyBanner : public BannerNetwork {
public:
    void showBanner(const BannerPlace& place, std::function<void(bool)> onLoaded) override;
    void hideBanner() override;

private:
    Ref<Group> banner_;
};

class DummyInterstitial : public InterstitialNetwork {
public:
    void prepareInterstitial(const std::string& screen, Answer answer) override;

private:
    Tasks<Timer> preparing_;
    Random random_{std::random_device{}()};
};

// Five seconds of nothing; the next one takes a while to come.
class DummyIncentivizedInterstitial : public IncentivizedNetwork {
public:
    bool hasOfferAvailable() const override { return !loading_.isRunning(); }
    void showIncentivizedInterstitial(std::function<void(bool)> onClose, bool showCloseButton) override;

private:
    Timer loading_;
};
