// One banner at a time, now from this network and now from that; when one has none, the others are asked.
#pragma once

#include "zblibrary/ads/AdNetwork.h"
#include "zblibrary/ads/AdsDocument.h"

namespace ZBBanner {

void start();
void stop();

void setCyclingPeriod(double seconds);                                   // not above 0: a banner stays
void addNetwork(const AdsDocument::Network& entry, AdNetwork& network);  // which must outlive this service

// Shows a new banner in place of the one before. While a network has not answered, the next one waits.
void showBanner();
void hideBanner();

// From the next banner on.
void setBannerPosition(Point position);
void setAnchorPoint(Point anchor);

}  // namespace ZBBanner
