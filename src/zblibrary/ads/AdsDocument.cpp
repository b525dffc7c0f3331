#include "zblibrary/ads/AdsDocument.h"

#include <algorithm>

namespace {

std::optional<double> number(const Json& json, const char* name) {
    const Json& value = fieldIn(json, name);
    return value.is_number() ? std::optional(value.get<double>()) : std::nullopt;
}

Json table(const Json& json, const char* name) {
    const Json& value = fieldIn(json, name);
    return value.is_object() ? value : Json::object();
}

AdsDocument::Network networkFrom(const Json& json) {
    AdsDocument::Network network{.name = textIn(json, "name"),
                                 .params = table(json, "networkParams"),
                                 .incentivizedParams = table(json, "incentivizedParams")};
    const Json& types = fieldIn(json, "type");
    const auto has = [&](const char* type) {
        return types.is_array() && std::ranges::find(types, type) != types.end();
    };
    const double weight = number(json, "weight").value_or(0);
    if (has("banner"))
        network.banner = {number(json, "bannerWeight").value_or(weight),
                          number(json, "bannerBackfillPriority").value_or(1)};
    if (has("interstitial"))
        network.interstitial = {number(json, "interstitialWeight").value_or(weight),
                                number(json, "interstitialBackfillPriority").value_or(1)};
    if (has("incentivizedInterstitial"))
        network.incentivizedInterstitial = {number(json, "incentivizedInterstitialWeight").value_or(weight),
                                            number(json, "incentivizedInterstitialBackfill").value_or(0)};
    if (has("moreGames")) network.moreGamesWeight = number(json, "moreGamesWeight").value_or(1);
    network.hasAlerts = has("alert");
    network.hasSounds = has("sound");
    return network;
}

AdsDocument::Screen screenFrom(const Json& json) {
    AdsDocument::Screen screen;
    screen.prob = number(json, "prob").value_or(screen.prob);
    screen.initialLoadPriority = number(json, "initialLoadPriority").value_or(screen.initialLoadPriority);
    screen.ignoreCutOff = fieldIn(json, "ignoreCutOff") == true;
    const Json& networks = fieldIn(json, "networks");
    if (!networks.is_array()) return screen;
    screen.networks.emplace();
    for (const Json& place : networks)
        screen.networks->push_back(
            {.network = place.is_string() ? place.get<std::string>() : textIn(place, "name"),
             .weight = number(place, "interstitialWeight"),
             .backfillPriority = number(place, "interstitialBackfillPriority")});
    return screen;
}

}  // namespace

AdsDocument::AdsDocument(const Json& json) {
    const Json& configs = fieldIn(json, "configs");
    debug = fieldIn(configs, "debug") == true;
    cyclingPeriod = number(fieldIn(configs, "banner"), "cyclingPeriod").value_or(cyclingPeriod);
    const Json& interstitials = fieldIn(configs, "interstitial");
    cutOffTimer = number(interstitials, "cutOffTimer").value_or(cutOffTimer);
    showAfterCalls = number(interstitials, "showAfterCalls").value_or(showAfterCalls);
    for (const Json& network : fieldIn(json, "networks"))
        if (fieldIn(network, "enabled") == true) networks.push_back(networkFrom(network));
    const Json& rules = fieldIn(fieldIn(json, "types"), "interstitials");
    if (!rules.is_object()) return;
    screens.emplace();
    for (const auto& [key, rule] : rules.items()) screens->emplace(key, screenFrom(rule));
}

void AdsDocument::usePlaceholders() {
    constexpr SelectionRule kAlways{.weight = 100, .backfillPriority = 1};
    // Pages with more games have no placeholder.
    for (Network& network : networks)
        network = {
            .name = network.name, .moreGamesWeight = network.moreGamesWeight, .params = network.params};
    networks.push_back({.name = "dummyBanner", .banner = kAlways});
    networks.push_back({.name = "dummyInterstitial", .interstitial = kAlways});
    networks.push_back({.name = "dummyIncentivizedInterstitial", .incentivizedInterstitial = kAlways});
    if (!screens) return;
    for (auto& [name, screen] : *screens)
        if (screen.networks) screen.networks->push_back({.network = "dummyInterstitial"});
}

std::vector<size_t> order(const std::vector<AdsDocument::SelectionRule>& shares, Random& random) {
    std::vector<double> weights;
    std::vector<size_t> order;
    for (size_t i = 0; i < shares.size(); ++i) {
        weights.push_back(shares[i].weight);
        order.push_back(i);
    }
    const auto first = weightedRandomIndex(weights, random);
    std::erase_if(order, [&](size_t i) { return i == first || !(shares[i].backfillPriority > 0); });
    std::ranges::stable_sort(order, {}, [&](size_t i) { return shares[i].backfillPriority; });
    if (first) order.insert(order.begin(), *first);
    return order;
}
