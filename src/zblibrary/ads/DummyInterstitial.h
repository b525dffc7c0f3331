// Full-screen ads for nothing, to see where real ones would come.
#pragma once

#include "platform/Timer.h"
#include "zblibrary/ads/InterstitialNetwork.h"
#include "zblibrary/core/ZBMath.h"
#include "zblibrary/motion/Tasks.h"

class DummyInterstitial : public InterstitialNetwork {
public:
    void prepareInterstitial(const std::string& screen, Answer answer) override;

private:
    Tasks<Timer> preparing_;
    Random random_{std::random_device{}()};
};
