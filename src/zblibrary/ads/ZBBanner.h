// One banner at a time, now from this network and now from that; when one has none, the others are asked.
#pragma once

#include <map>
#include <memory>
#include <string>

#include "zblibrary/ads/AdsDocument.h"
#include "zblibrary/ads/BannerNetwork.h"

namespace ZBBanner {

using Networks = std::map<std::string, std::unique_ptr<BannerNetwork>>;

// `networks` are those of the document that exist here.
void start(const AdsDocument& document, Networks networks);
void stop();

void showBanner(const BannerPlace& place);  // in place of the one that is shown
void hideBanner();

}  // namespace ZBBanner
