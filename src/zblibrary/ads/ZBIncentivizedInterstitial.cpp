#include "zblibrary/ads/ZBIncentivizedInterstitial.h"

#include <algorithm>
#include <random>
#include <utility>
#include <vector>

#include "platform/Errors.h"
#include "zblibrary/core/ZBMath.h"

namespace ZBIncentivizedInterstitial {

namespace {

struct Offer {
    IncentivizedNetwork* network;
    AdsDocument::Share share;
};

Networks networks;
std::vector<Offer> known;
Random random{std::random_device{}()};

// Of the networks that may be chosen at all: a button that offers a video must lead to one.
std::vector<Offer> available() {
    std::vector<Offer> offers;
    std::copy_if(known.begin(), known.end(), std::back_inserter(offers), [](const Offer& offer) {
        return (offer.share.weight > 0 || offer.share.backfillPriority > 0) &&
               offer.network->hasOfferAvailable();
    });
    return offers;
}

}  // namespace

void start(const AdsDocument& document, Networks existing) {
    stop();
    networks = std::move(existing);
    for (const AdsDocument::Network& entry : document.networks)
        if (const auto found = networks.find(entry.name);
            entry.incentivizedInterstitial && found != networks.end())
            known.push_back({found->second.get(), *entry.incentivizedInterstitial});
}

void stop() {
    known.clear();
    networks.clear();
}

bool hasOfferAvailable() { return !available().empty(); }

void showIncentivizedInterstitial(std::function<void(bool)> onClose, bool showCloseButton) {
    const std::vector<Offer> offers = available();
    if (offers.empty()) return Errors::warn("ZBAds :: Warning :: No incentivized offer at the moment");
    std::vector<Weighted> weights;
    for (size_t i = 0; i < offers.size(); ++i)
        weights.push_back({static_cast<double>(i), offers[i].share.weight});
    // Those without a weight are only for when no other has a video.
    const auto drawn = drawNumberFromDistribution(weights, random);
    const Offer& chosen = drawn ? offers[static_cast<size_t>(*drawn)]
                                : *std::min_element(offers.begin(), offers.end(), [](auto& a, auto& b) {
                                      return a.share.backfillPriority < b.share.backfillPriority;
                                  });
    chosen.network->showIncentivizedInterstitial(std::move(onClose), showCloseButton);
}

}  // namespace ZBIncentivizedInterstitial
