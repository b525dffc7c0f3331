// The software of an advertising network as a phone has it; see NativePlugin.h. The calls are those of
// PluginNetwork.h, and each network has some of them: the others may stay as they are here. Outcomes come
// later.
#pragma once

#include <memory>
#include <string>

#include "platform/Callback.h"
#include "platform/Geometry.h"
#include "platform/Json.h"

class AdPlugin {
public:
    virtual ~AdPlugin() = default;

    // Starts the network with its identifiers by name; one that is unknown is left out.
    virtual void init(const Json& /*ids*/) {}
    virtual void setAutorefresh(bool /*isOn*/) {}  // of a banner that is shown

    struct Banner {
        Point position;          // of its top left corner, in the device's units
        bool onPhone = true;     // else on a tablet
        std::string tabletSize;  // by name
        Size size;               // of the network's own, in points
        Json id;                 // null when the network knows it from its start
        std::string place{};     // by name, for those that want it besides the position
    };
    virtual void showBanner(const Banner&) {}
    virtual void hideBanner() {}
    virtual void registerBannerLoadedCallback(Callback<void(bool isShown)>) {}
    virtual void registerBlockInterface(Callback<void()>) {}  // before an ad covers the screen

    // `placement` names the place in the game, for networks that have ads of their own for each.
    virtual void cacheInterstitial(const std::string& /*placement*/) {}
    virtual void showInterstitial(const std::string& /*placement*/) {}
    virtual bool hasInterstitialReady(const std::string& /*placement*/) { return false; }
    using OnInterstitial = Callback<void(bool isLoaded, const std::string& placement)>;
    virtual void registerInterstitialLoadedCallback(OnInterstitial) {}
    virtual void registerInterstitialClosedCallback(Callback<void()>) {}

    // Some tell the end of a video to `onEnd`, the others to the callback that was registered.
    using OnVideoEnd = Callback<void(bool giveReward)>;
    virtual void setupIncentivizedVideo(const std::string& /*placement*/) {}
    virtual bool hasOfferAvailable() { return false; }
    virtual void showIncentivizedInterstitial(bool /*showCloseButton*/, OnVideoEnd /*onEnd*/) {}
    virtual void registerIncentivizedVideoCallback(OnVideoEnd) {}
    virtual void registerVideoCallbacks(Callback<void()> /*onStart*/, Callback<void()> /*onStop*/) {}

    virtual void showMoreGames() {}
    virtual void registerMoreGamesClosedCallback(Callback<void()>) {}
};

// For a network that may run several times at once.
class AdPluginFactory {
public:
    virtual ~AdPluginFactory() = default;
    virtual std::unique_ptr<AdPlugin> make() = 0;
};
