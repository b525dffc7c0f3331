// Shows videos that the player watches to get a reward. Each video comes from one of the networks that have a
// video ready.
#pragma once

#include "platform/Callback.h"
#include "zblibrary/ads/AdNetwork.h"
#include "zblibrary/ads/AdsDocument.h"

namespace ZBIncentivizedInterstitial {

void start();
void stop();

// `network` must outlive this service.
void addNetwork(const AdsDocument::Network& entry, AdNetwork& network);

bool hasOfferAvailable();
void showIncentivizedInterstitial(Callback<void(bool)> onClose, bool showCloseButton);

}  // namespace ZBIncentivizedInterstitial
