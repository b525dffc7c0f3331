// Videos that the player chooses to watch for a reward, from whichever network has one.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "zblibrary/ads/AdsDocument.h"
#include "zblibrary/ads/IncentivizedNetwork.h"

namespace ZBIncentivizedInterstitial {

using Networks = std::map<std::string, std::unique_ptr<IncentivizedNetwork>>;

// `networks` are those of the document that exist here.
void start(const AdsDocument& document, Networks networks);
void stop();

bool hasOfferAvailable();
void showIncentivizedInterstitial(std::function<void(bool)> onClose, bool showCloseButton);

}  // namespace ZBIncentivizedInterstitial
