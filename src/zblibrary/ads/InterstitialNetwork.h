// The shape of every network that has full-screen ads.
#pragma once

#include <functional>
#include <memory>
#include <string>

// An ad that is ready to be shown, once.
class Interstitial {
public:
    virtual ~Interstitial() = default;
    virtual void display(std::function<void()> onClose) = 0;

    std::string screen;  // the only one that it is for; empty: any
};

class InterstitialNetwork {
public:
    virtual ~InterstitialNetwork() = default;

    // Answers when the ad is ready, or with null when there is none; at once, later or never.
    using Answer = std::function<void(std::shared_ptr<Interstitial>)>;
    virtual void prepareInterstitial(const std::string& screen, Answer answer) = 0;
};
