// Videos that the player chooses to watch for a reward, from whichever network has one.
#pragma once

#include "platform/Callback.h"
#include "zblibrary/ads/AdNetwork.h"
#include "zblibrary/ads/AdsDocument.h"

namespace ZBIncentivizedInterstitial {

void start();
void stop();

void addNetwork(const AdsDocument::Network& entry, AdNetwork& network);  // which must outlive this service

bool hasOfferAvailable();
void showIncentivizedInterstitial(Callback<void(bool)> onClose, bool showCloseButton);

}  // namespace ZBIncentivizedInterstitial
