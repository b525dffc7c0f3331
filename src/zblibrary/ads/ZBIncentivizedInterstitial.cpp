#include "zblibrary/ads/ZBIncentivizedInterstitial.h"

#include <algorithm>
#include <random>
#include <utility>

#include "zblibrary/core/Service.h"

namespace ZBIncentivizedInterstitial {

namespace {

struct Entry {
    std::string name;
    AdsDocument::SelectionRule rule;
    IncentivizedNetwork* network;
};

struct State {
    std::vector<Entry> entries;
    Random random{std::random_device{}()};
};
Service<State> state{"ZBIncentivizedInterstitial"};

// Returns the networks that have a video. Skips networks that `randomNetworkOrder` never chooses:
// otherwise, the game would offer a video and then show none.
std::vector<Entry> availableOffers() {
    std::vector<Entry> offers;
    std::ranges::copy_if(state->entries, std::back_inserter(offers), [](const Entry& entry) {
        return (entry.rule.weight > 0 || entry.rule.backfillPriority > 0) &&
               entry.network->hasOfferAvailable();
    });
    return offers;
}

}  // namespace

void start() { state.emplace(); }
void stop() { state.reset(); }

void addNetwork(const AdsDocument::Network& entry, AdNetwork& network) {
    if (!entry.incentivizedInterstitial || !network.videos()) return;
    const auto setUp = [&] {
        network.init(entry.params, {});
        network.videos()->additionalIncentivizedSetup(entry.incentivizedParams);
    };
    if (!setUpNetwork(entry.name, setUp)) return;
    std::erase_if(state->entries, [&](const Entry& each) { return each.name == entry.name; });
    state->entries.push_back({entry.name, *entry.incentivizedInterstitial, network.videos()});
}

bool hasOfferAvailable() { return !availableOffers().empty(); }

void showIncentivizedInterstitial(Callback<void(bool)> onClose, bool showCloseButton) {
    const std::vector<Entry> offers = availableOffers();
    if (offers.empty()) return reportAd("ZBAds :: Warning :: No incentivized offer at the moment");
    std::vector<AdsDocument::SelectionRule> rules;
    for (const Entry& offer : offers) rules.push_back(offer.rule);
    const Entry& chosen = offers[randomNetworkOrder(rules, state->random).front()];
    chosen.network->showIncentivizedInterstitial(std::move(onClose), showCloseButton);
}

}  // namespace ZBIncentivizedInterstitial
