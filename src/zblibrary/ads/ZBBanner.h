// Shows one banner at a time. The network is chosen at random for each banner. If the network has
// no banner, the other networks are tried.
#pragma once

#include "zblibrary/ads/AdNetwork.h"
#include "zblibrary/ads/AdsDocument.h"

namespace ZBBanner {

void start();
void stop();

void setCyclingPeriod(double seconds);  // 0 or less: banners aren't replaced automatically

// `network` must outlive this service.
void addNetwork(const AdsDocument::Network& entry, AdNetwork& network);

// Replaces the current banner with a new one. If a network hasn't responded to an earlier request yet, waits
// for its response or time-out first.
void showBanner();
void hideBanner();

// A visible banner doesn't move. The next banner uses the new values.
void setBannerPosition(Point position);
void setAnchorPoint(Point anchor);

}  // namespace ZBBanner
