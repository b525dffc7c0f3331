// The interstitials (full-screen ads) of an ad network. `AdNetwork::interstitials` returns this interface.
#pragma once

#include <memory>
#include <string>

#include "platform/Callback.h"

// An ad that is ready to be shown. Compare ads by pointer, because different ads can have equal content.
struct Interstitial {
    std::string screen{};  // the only screen that may show the ad; empty: any
};

class InterstitialNetwork {
public:
    virtual ~InterstitialNetwork() = default;

    using Ad = std::shared_ptr<const Interstitial>;

    // Called with the ad when it is ready, or with null if there is none. The call may come at once, later,
    // several times or never.
    using OnPrepared = Callback<void(const Ad&)>;
    virtual void prepareInterstitial(const std::string& screen, OnPrepared onPrepared) = 0;

    virtual void displayInterstitial(const Ad& ad, const std::string& screen) = 0;

    // Returns an ad that is already loaded, or null. Never starts to load one.
    virtual Ad getPreparedInterstitial(const std::string&) { return nullptr; }

    // Returns false if the ad has expired. Called after a long suspension of the game.
    virtual bool validateCache(const Ad&) { return true; }
};
