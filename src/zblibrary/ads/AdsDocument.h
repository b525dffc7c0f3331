// The JSON document from the game maker's ad server. It says which networks may show ads, how often and on
// which screens. A field of the wrong type counts as missing.
#pragma once

#include <limits>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "platform/Json.h"
#include "zblibrary/core/ZBMath.h"

struct AdsDocument {
    struct SelectionRule {
        double weight = 0;  // relative probability that this network is tried first
        // If the first network has no ad, the others are tried in the order of this number, lowest first. 0
        // or less: this network is never tried after another one.
        double backfillPriority = 1;
    };

    // Optional fields are nullopt if the network isn't used for this kind of ad.
    struct Network {
        std::string name;
        std::optional<SelectionRule> banner{};
        std::optional<SelectionRule> interstitial{};
        std::optional<SelectionRule> incentivizedInterstitial{};
        std::optional<double> moreGamesWeight{};
        bool hasAlerts = false;                    // not supported: ZBAds only logs "alert network"
        bool hasSounds = false;                    // not supported: ZBAds only logs "sound network"
        Json params = Json::object();              // see AdNetwork::init
        Json incentivizedParams = Json::object();  // for rewarded videos
    };

    // A network that may show ads on a screen. The optional values replace those in `Network::interstitial`.
    struct ScreenNetwork {
        std::string network;
        std::optional<double> weight{};
        std::optional<double> backfillPriority{};
    };

    struct Screen {
        // Probability that a request shows a prepared ad. 0: the screen never shows ads.
        double prob = 1;
        // Order in which the screens get their first ads, lowest first. Below 0: no ad is prepared when the
        // document is loaded.
        double initialLoadPriority = std::numeric_limits<double>::infinity();
        bool ignoreCutOff = false;
        // Default: `kDefaultNetworks` in ZBInterstitial.cpp.
        std::optional<std::vector<ScreenNetwork>> networks{};
    };

    bool debug = false;         // debug builds show placeholders instead of real ads
    double cyclingPeriod = 30;  // seconds until a new banner replaces the current one
    double cutOffTimer = -1;    // seconds after a request for an interstitial in which others are ignored
    double showAfterCalls = 0;  // number of requests since the installation before interstitials are shown
    std::vector<Network> networks;
    std::optional<std::map<std::string, Screen>> screens;  // nullopt: no interstitials

    explicit AdsDocument(const Json& json);

    // Replaces all banners, interstitials and videos with placeholders.
    void usePlaceholders();
};

// Returns the indices of the networks in the order in which to try them. The first is chosen at random by
// `weight`. The others follow by `backfillPriority`, lowest first.
std::vector<size_t> randomNetworkOrder(const std::vector<AdsDocument::SelectionRule>& rules, Random& random);
