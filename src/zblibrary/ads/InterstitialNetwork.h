// The shape of every network that has full-screen ads.
#pragma once

#include <memory>
#include <string>

#include "platform/Callback.h"

// An ad that is ready to be shown, once. Its network knows it again by its address.
struct Interstitial {
    std::string screen{};  // the only screen that the ad is for; empty: any
};

class InterstitialNetwork {
public:
    virtual ~InterstitialNetwork() = default;

    using Ad = std::shared_ptr<const Interstitial>;

    // Answers when the ad is ready, or with null when there is none; at once, later or never.
    using OnPrepared = Callback<void(const Ad&)>;
    virtual void prepareInterstitial(const std::string& screen, OnPrepared onPrepared) = 0;

    virtual void displayInterstitial(const Ad& ad, const std::string& screen) = 0;

    // An ad that the network holds already, though nobody has asked for it; or null.
    virtual Ad getPreparedInterstitial(const std::string&) { return nullptr; }

    // Whether an ad can still be shown, after a long time.
    virtual bool validateCache(const Ad&) { return true; }
};
