// Decides whether a screen gets a full-screen ad, and from which network. Ads are prepared in advance, for
// one screen after the other. If a network is slow or has no ad, the next network is tried, too.
#pragma once

#include <string>

#include "zblibrary/ads/AdNetwork.h"
#include "zblibrary/ads/AdsDocument.h"
#include "zblibrary/core/AdNotifications.h"

namespace ZBInterstitial {

// After `start`, all calls of `showInterstitial` are counted, even before the ads document is loaded: the
// document can say that the first calls show no ad; see `AdsDocument::showAfterCalls`.
void start();
void stop();

// `network` must outlive this service.
void addNetwork(const AdsDocument::Network& entry, AdNetwork& network);

// Sets how often each screen shows ads, and prepares the first ads. Call this after `addNetwork`.
void addScreens(const AdsDocument& document);

// Returns true if an ad is shown, or if it is being prepared and may be shown later. Screens that aren't
// in the ads document use the rules of "defaultScreen".
bool showInterstitial(const std::string& screen);
bool hasInterstitialReady(const std::string& screen);

// Call this when the player leaves a screen that has requested an ad. If the ad isn't ready yet, it won't be
// shown.
void ignorePendingInterstitial();

// Prints the networks and the prepared ads of each screen.
void printDebugInformation();

}  // namespace ZBInterstitial
