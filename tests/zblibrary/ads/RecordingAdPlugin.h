// An ad plug-in that records each call. Tests use its callbacks to report events.
#pragma once

#include <fmt/format.h>

#include <string>
#include <utility>

#include "zblibrary/ads/networks/AdPlugin.h"

struct RecordingAdPlugin : AdPlugin {
    std::string calls;
    std::string take() { return std::exchange(calls, ""); }
    void record(const std::string& call) { calls += call + ", "; }

    void init(const Json& ids) override { record("init " + toText(ids)); }
    void setAutorefresh(bool isOn) override { record(fmt::format("refresh {}", isOn)); }
    void showBanner(const Banner& banner) override {
        record(fmt::format("banner {} {} {} {}", banner.position.x, banner.position.y,
                           banner.onPhone ? "phone" : banner.tabletSize, toText(banner.id)));
    }
    void hideBanner() override { record("hide"); }
    void registerBannerLoadedCallback(Callback<void(bool)> callback) override { onBanner = callback; }
    void registerBlockInterface(Callback<void()> callback) override {
        record("block");
        onBlock = callback;
    }

    void cacheInterstitial(const std::string& placement) override { record("cache " + placement); }
    void showInterstitial(const std::string& placement) override { record("show " + placement); }
    bool hasInterstitialReady(const std::string&) override { return hasInterstitial; }
    void registerInterstitialLoadedCallback(OnInterstitial callback) override { onInterstitial = callback; }
    void registerInterstitialClosedCallback(Callback<void()> callback) override {
        record("close");
        onClosed = callback;
    }

    void setupIncentivizedVideo(const std::string& placement) override { record("video " + placement); }
    bool hasOfferAvailable() override { return hasVideo; }
    void showIncentivizedInterstitial(bool showCloseButton, OnVideoEnd onEnd) override {
        record(fmt::format("play {}", showCloseButton));
        onThisVideoEnd = std::move(onEnd);
    }
    void registerIncentivizedVideoCallback(OnVideoEnd callback) override { onVideoEnd = callback; }
    void registerVideoCallbacks(Callback<void()> start, Callback<void()> stop) override {
        onVideoStart = start;
        onVideoStop = stop;
    }

    void showMoreGames() override { record("more"); }
    void registerMoreGamesClosedCallback(Callback<void()> callback) override { onMoreGamesClosed = callback; }

    bool hasInterstitial = true;
    bool hasVideo = true;
    Callback<void(bool)> onBanner;
    OnInterstitial onInterstitial;
    OnVideoEnd onVideoEnd, onThisVideoEnd;
    Callback<void()> onBlock, onClosed, onVideoStart, onVideoStop, onMoreGamesClosed;
};
