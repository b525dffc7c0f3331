// Whether a screen that asks gets a full-screen ad, and from which network. Ads are prepared beforehand, one
// screen after the other; when a network is slow or has none, the next of the screen's list is asked too.
#pragma once

#include <memory>
#include <string>

#include "zblibrary/ads/AdsDocument.h"
#include "zblibrary/ads/InterstitialNetwork.h"

namespace ZBInterstitial {

using Networks = std::map<std::string, std::unique_ptr<InterstitialNetwork>>;

// Prepares the first ads. `networks` are those of the document that exist here.
void start(const AdsDocument& document, Networks networks);
void stop();

// True when one is shown, or will be as soon as it is ready; false when this request is dropped. A screen
// without rules of its own has those of "defaultScreen".
bool showInterstitial(const std::string& screen);

// Whoever has asked has left by now.
void ignorePendingInterstitial();

}  // namespace ZBInterstitial
