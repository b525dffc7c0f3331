// Interface for ad networks. One object provides all kinds of ads of a network, such as banners and videos,
// so the network is started only once. networks/AdNetworks.cpp lists all networks.
#pragma once

#include <string_view>

#include "platform/Callback.h"
#include "platform/Errors.h"
#include "platform/Json.h"
#include "zblibrary/ads/BannerNetwork.h"
#include "zblibrary/ads/IncentivizedNetwork.h"
#include "zblibrary/ads/InterstitialNetwork.h"
#include "zblibrary/ads/MoreGamesNetwork.h"

class AdNetwork {
public:
    virtual ~AdNetwork() = default;

    // Callbacks of the services that use the network, such as ZBInterstitial.
    struct Callbacks {
        Callback<void()> blockUI{};                                   // an ad is about to cover the screen
        Callback<void()> close{};                                     // the interstitial has closed
        Callback<void(const InterstitialNetwork::Ad&)> invalidate{};  // an ad can't be shown any more
    };

    // Called by each service that uses the network, with the callbacks of that service. The first call starts
    // the network. `params` come from the ads document, see AdsDocument.h. Returns false if the network can't
    // run on this device. Throws if a required parameter is missing.
    virtual bool init(const Json& params, const Callbacks& callbacks) = 0;

    // Return null if the network has no ads of this kind.
    virtual BannerNetwork* banners() { return nullptr; }
    virtual InterstitialNetwork* interstitials() { return nullptr; }
    virtual IncentivizedNetwork* videos() { return nullptr; }
    virtual MoreGamesNetwork* moreGames() { return nullptr; }
};

// Prints a message about ads on the console and adds it to the log (Journal.h). Unlike Errors::warn, also
// prints repeated messages.
void reportAd(std::string_view message);

// Runs `action`, which sets up a network. If it throws, reports the error and returns false, so that the
// other networks are still set up.
template <class Action>
bool setUpNetwork(std::string_view name, Action&& action) {
    if (Errors::protect(action)) return true;
    reportAd(std::string("ZBAds :: Warning :: Network '")
                 .append(name)
                 .append("': Couldn't load module or failed to initialize."));
    return false;
}
