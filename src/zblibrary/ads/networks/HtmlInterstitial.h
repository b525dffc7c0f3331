// A full-screen ad that is a web page. The page is downloaded once, and the native phone app that contains
// the game shows it.
#pragma once

#include <string>

#include "platform/Web.h"
#include "zblibrary/ads/AdNetwork.h"
#include "zblibrary/device/NativeBridge.h"

class HtmlInterstitial : public AdNetwork, private InterstitialNetwork {
public:
    // `name`, such as "wphtml-2", is also used as a file name.
    explicit HtmlInterstitial(std::string name) : name_(std::move(name)) {}

    bool init(const Json& params, const Callbacks& callbacks) override;
    InterstitialNetwork* interstitials() override { return this; }

private:
    void prepareInterstitial(const std::string& screen, OnPrepared onPrepared) override;
    void displayInterstitial(const Ad& ad, const std::string& screen) override;
    Ad getPreparedInterstitial(const std::string&) override { return ad_; }

    std::string file() const { return name_ + ".html"; }

    const std::string name_;
    std::string url_;
    Ad ad_;  // null until the page is downloaded; can then be shown again and again
    WebRequest download_;
    Subscription closed_;
};
