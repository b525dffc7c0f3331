// The shape of every network that has banners.
#pragma once

#include "platform/Callback.h"
#include "platform/Geometry.h"

// Where a banner lies, whatever its size: the anchor is a part of it, 0 to 1 in both directions, and lies at
// the position.
struct BannerLayout {
    Point position;
    Point anchor;
};

class BannerNetwork {
public:
    virtual ~BannerNetwork() = default;

    // `onLoaded` hears whether there is one, at once, later or never.
    virtual void showBanner(const BannerLayout& layout, Callback<void(bool)> onLoaded) = 0;
    virtual void hideBanner() = 0;  // also a banner that has not come yet
};
