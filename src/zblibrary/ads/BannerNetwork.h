// The banners of an ad network. `AdNetwork::banners` returns this interface.
#pragma once

#include "platform/Callback.h"
#include "platform/Geometry.h"

// Position of a banner of any size. `anchor` is the point of the banner that lies at `position`: {0, 0} is
// its top left corner, {1, 1} its bottom right corner.
struct BannerLayout {
    Point position;
    Point anchor;
};

class BannerNetwork {
public:
    virtual ~BannerNetwork() = default;

    // Calls `onLoaded` with true if a banner is shown, or false if there is none. The call may come at once,
    // later, several times or never.
    virtual void showBanner(const BannerLayout& layout, Callback<void(bool)> onLoaded) = 0;
    virtual void hideBanner() = 0;  // also called while the banner is loading
};
