// Full-screen ads that are a page of the web: it is loaded once, and the phone's host shows it.
#pragma once

#include <string>

#include "platform/Web.h"
#include "zblibrary/ads/AdNetwork.h"
#include "zblibrary/device/NativeBridge.h"

class HtmlInterstitial : public AdNetwork, private InterstitialNetwork {
public:
    // `name` also names the file, so it must be one that AdNetworks has checked.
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
    Ad ad_;  // the same one every time
    WebRequest download_;
    Subscription closed_;
};
