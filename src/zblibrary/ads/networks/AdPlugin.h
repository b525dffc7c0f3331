// Interface for the SDK of an ad network on a phone; see NativePlugin.h. PluginNetwork.h calls it. A plug-in
// only overrides what its network supports. Results arrive later, through the callbacks.
#pragma once

#include <memory>
#include <string>

#include "platform/Callback.h"
#include "platform/Geometry.h"
#include "platform/Json.h"

class AdPlugin {
public:
    virtual ~AdPlugin() = default;

    // Starts the network. `ids` maps names such as "appId" to the configured identifiers of the game.
    virtual void init(const Json& /*ids*/) {}
    virtual void setAutorefresh(bool /*isOn*/) {}  // whether banners load new ads automatically

    struct Banner {
        // Top left corner of the banner: in pixels on Android, in points on iPads, otherwise in content units
        // (Screen.h). Always in content units if `BannerSizes::positionInContentUnits` is set.
        Point position;
        bool onPhone = true;     // false: on a tablet
        std::string tabletSize;  // such as "smallBanner"
        Size size;               // in the device's points, unless `BannerSizes::sizesInContentUnits` is set
        Json id;                 // null if banners of this network have no identifier
        std::string positionName{};  // such as "TopBanner"; only used by older networks (src/old/ads)
    };
    virtual void showBanner(const Banner&) {}
    virtual void hideBanner() {}
    virtual void registerBannerLoadedCallback(Callback<void(bool isShown)>) {}
    // The plug-in calls this callback before an ad covers the screen.
    virtual void registerBlockInterface(Callback<void()>) {}

    // `placement` is the name of the screen. It can be empty if the network has no separate ads for each
    // screen.
    virtual void cacheInterstitial(const std::string& /*placement*/) {}
    virtual void showInterstitial(const std::string& /*placement*/) {}
    virtual bool hasInterstitialReady(const std::string& /*placement*/) { return false; }
    using OnInterstitial = Callback<void(bool isLoaded, const std::string& placement)>;
    virtual void registerInterstitialLoadedCallback(OnInterstitial) {}
    virtual void registerInterstitialClosedCallback(Callback<void()>) {}

    using OnVideoEnd = Callback<void(bool giveReward)>;
    virtual void setupIncentivizedVideo(const std::string& /*placement*/) {}
    virtual bool hasOfferAvailable() { return false; }
    // At the end of a video, the plug-in calls `onEnd`. If `onEnd` is null, the plug-in calls the callback of
    // `registerIncentivizedVideoCallback` instead.
    virtual void showIncentivizedInterstitial(bool /*showCloseButton*/, OnVideoEnd /*onEnd*/) {}
    virtual void registerIncentivizedVideoCallback(OnVideoEnd) {}
    virtual void registerVideoCallbacks(Callback<void()> /*onStart*/, Callback<void()> /*onStop*/) {}

    virtual void showMoreGames() {}
    virtual void registerMoreGamesClosedCallback(Callback<void()>) {}
};

// Creates a separate AdPlugin for each entry of a network in AdsDocument, such as "adx-1" and "adx-2".
class AdPluginFactory {
public:
    virtual ~AdPluginFactory() = default;
    virtual std::unique_ptr<AdPlugin> make() = 0;
};
