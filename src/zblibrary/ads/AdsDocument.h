// What the maker's ad server says: which networks may show ads, how often, and on which screens. It comes
// from outside: a field of the wrong type counts as left out.
#pragma once

#include <limits>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "platform/Json.h"
#include "zblibrary/core/ZBMath.h"

struct AdsDocument {
    // Chances and order among several networks.
    struct SelectionRule {
        double weight = 0;            // of the draw for the first place
        double backfillPriority = 1;  // the rest follow, lowest first; not above 0: never
    };

    // Left out where the network has nothing of that kind.
    struct Network {
        std::string name;
        std::optional<SelectionRule> banner{};
        std::optional<SelectionRule> interstitial{};
        std::optional<SelectionRule> incentivizedInterstitial{};
        std::optional<double> moreGamesWeight{};
        bool hasAlerts = false;  // nothing is done with these two yet
        bool hasSounds = false;
        Json params = Json::object();              // for the network alone
        Json incentivizedParams = Json::object();  // for its videos
    };

    struct ScreenNetwork {
        std::string network;
        std::optional<double> weight{};  // in place of the network's own
        std::optional<double> backfillPriority{};
    };

    struct Screen {
        double prob = 1;  // of showing anything when asked
        // Of being prepared at the start, lowest first; below 0: only when asked.
        double initialLoadPriority = std::numeric_limits<double>::infinity();
        bool ignoreCutOff = false;
        std::optional<std::vector<ScreenNetwork>> networks{};  // left out: those that serve every screen
    };

    bool debug = false;         // placeholders in place of all networks, if this is a build for developers
    double cyclingPeriod = 30;  // seconds that a banner stays
    double cutOffTimer = -1;    // seconds between two interstitials
    double showAfterCalls = 0;  // so many requests are left out at first
    std::vector<Network> networks;
    std::optional<std::map<std::string, Screen>> screens;  // without any no interstitial is shown

    explicit AdsDocument(const Json& json);

    // In place of all networks, on every screen.
    void usePlaceholders();
};

// In which order to try what has these shares: one is drawn by weight, the rest follow by priority.
std::vector<size_t> drawNetworkOrder(const std::vector<AdsDocument::SelectionRule>& rules, Random& random);
