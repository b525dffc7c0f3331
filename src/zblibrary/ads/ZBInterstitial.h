// Whether a screen that asks gets a full-screen ad, and from which network. Ads are prepared beforehand, one
// screen after the other; when a network is slow or has none, the next of the screen's list is asked too.
#pragma once

#include <string>

#include "zblibrary/ads/AdNetwork.h"
#include "zblibrary/ads/AdsDocument.h"
#include "zblibrary/core/AdNotifications.h"

namespace ZBInterstitial {

// From now on requests count, though there is nothing to show yet.
void start();
void stop();

void addNetwork(const AdsDocument::Network& entry, AdNetwork& network);  // which must outlive this service

// The rules of all screens, after the networks. Prepares the first ads.
void addScreens(const AdsDocument& document);

// True when one is shown, or will be as soon as it is ready; false when this request is dropped. A screen
// without rules of its own has those of "defaultScreen".
bool showInterstitial(const std::string& screen);
bool hasInterstitialReady(const std::string& screen);

// For a screen that has asked and is left now: an ad that comes too late stays away.
void ignorePendingInterstitial();

// For developers: whom each screen asks, and what is ready.
void printDebugInformation();

}  // namespace ZBInterstitial
