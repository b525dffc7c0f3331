// An advertising network with everything that it has, as one object: it is started once and keeps its ads for
// all. networks/All.cpp lists those that there are.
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

    // What a manager wants to hear from now on.
    struct Callbacks {
        Callback<void()> blockUI{};                                   // an ad is about to cover the screen
        Callback<void()> close{};                                     // the interstitial has closed
        Callback<void(const InterstitialNetwork::Ad&)> invalidate{};  // an ad can't be shown any more
    };

    // Called by every manager that uses the network, with its own callbacks; the first call starts it.
    // `params` come from the ads document. False when it can't run here; throws when something is missing.
    virtual bool init(const Json& params, const Callbacks& callbacks) = 0;

    // Null: the network has no ads of that kind.
    virtual BannerNetwork* banners() { return nullptr; }
    virtual InterstitialNetwork* interstitials() { return nullptr; }
    virtual IncentivizedNetwork* videos() { return nullptr; }
    virtual MoreGamesNetwork* moreGames() { return nullptr; }
};

// Why an ad came or didn't. Said each time, on the console and in the journal: nobody could tell without.
void reportAd(std::string_view message);

// Runs what sets a network up. One that fails is left out, and the others go on.
template <class Action>
bool setUpNetwork(std::string_view name, Action&& action) {
    if (Errors::protect(action)) return true;
    reportAd(std::string("ZBAds :: Warning :: Network '")
                 .append(name)
                 .append("': Couldn't load module or failed to initialize."));
    return false;
}
