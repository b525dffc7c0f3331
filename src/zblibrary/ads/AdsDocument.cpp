#include "zblibrary/ads/AdsDocument.h"

#include <algorithm>

namespace {

std::optional<double> numberIn(const Json& json, const char* name) {
    const Json& value = fieldIn(json, name);
    return value.is_number() ? std::optional(value.get<double>()) : std::nullopt;
}

Json objectIn(const Json& json, const char* name) {
    const Json& value = fieldIn(json, name);
    return value.is_object() ? value : Json::object();
}

AdsDocument::Network networkFrom(const Json& json) {
    AdsDocument::Network network{.name = textIn(json, "name"),
                                 .params = objectIn(json, "networkParams"),
                                 .incentivizedParams = objectIn(json, "incentivizedParams")};
    const Json& types = fieldIn(json, "type");
    const auto has = [&](const char* type) {
        return types.is_array() && std::ranges::find(types, type) != types.end();
    };
    const double weight = numberIn(json, "weight").value_or(0);
    if (has("banner"))
        network.banner = {numberIn(json, "bannerWeight").value_or(weight),
                          numberIn(json, "bannerBackfillPriority").value_or(1)};
    if (has("interstitial"))
        network.interstitial = {numberIn(json, "interstitialWeight").value_or(weight),
                                numberIn(json, "interstitialBackfillPriority").value_or(1)};
    if (has("incentivizedInterstitial"))
        network.incentivizedInterstitial = {numberIn(json, "incentivizedInterstitialWeight").value_or(weight),
                                            numberIn(json, "incentivizedInterstitialBackfill").value_or(0)};
    if (has("moreGames")) network.moreGamesWeight = numberIn(json, "moreGamesWeight").value_or(1);
    network.hasAlerts = has("alert");
    network.hasSounds = has("sound");
    return network;
}

AdsDocument::Screen screenFrom(const Json& json) {
    AdsDocument::Screen screen;
    screen.prob = numberIn(json, "prob").value_or(screen.prob);
    screen.initialLoadPriority = numberIn(json, "initialLoadPriority").value_or(screen.initialLoadPriority);
    screen.ignoreCutOff = fieldIn(json, "ignoreCutOff") == true;
    const Json& networks = fieldIn(json, "networks");
    if (!networks.is_array()) return screen;
    screen.networks.emplace();
    for (const Json& entry : networks)
        screen.networks->push_back(
            {.network = entry.is_string() ? entry.get<std::string>() : textIn(entry, "name"),
             .weight = numberIn(entry, "interstitialWeight"),
             .backfillPriority = numberIn(entry, "interstitialBackfillPriority")});
    return screen;
}

}  // namespace

AdsDocument::AdsDocument(const Json& json) {
    const Json& configs = fieldIn(json, "configs");
    debug = fieldIn(configs, "debug") == true;
    cyclingPeriod = numberIn(fieldIn(configs, "banner"), "cyclingPeriod").value_or(cyclingPeriod);
    const Json& interstitials = fieldIn(configs, "interstitial");
    cutOffTimer = numberIn(interstitials, "cutOffTimer").value_or(cutOffTimer);
    showAfterCalls = numberIn(interstitials, "showAfterCalls").value_or(showAfterCalls);
    for (const Json& network : fieldIn(json, "networks"))
        if (fieldIn(network, "enabled") == true) networks.push_back(networkFrom(network));
    const Json& rules = fieldIn(fieldIn(json, "types"), "interstitials");
    if (!rules.is_object()) return;
    screens.emplace();
    for (const auto& [key, rule] : rules.items()) screens->emplace(key, screenFrom(rule));
}

void AdsDocument::usePlaceholders() {
    constexpr SelectionRule kAlways{.weight = 100, .backfillPriority = 1};
    // Keep the pages that show other games, because there are no placeholders for them.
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

std::vector<size_t> randomNetworkOrder(const std::vector<AdsDocument::SelectionRule>& rules, Random& random) {
    std::vector<double> weights;
    std::vector<size_t> indices;
    for (size_t i = 0; i < rules.size(); ++i) {
        weights.push_back(rules[i].weight);
        indices.push_back(i);
    }
    const auto first = weightedRandomIndex(weights, random);
    std::erase_if(indices, [&](size_t i) { return i == first || !(rules[i].backfillPriority > 0); });
    std::ranges::stable_sort(indices, {}, [&](size_t i) { return rules[i].backfillPriority; });
    if (first) indices.insert(indices.begin(), *first);
    return indices;
}
