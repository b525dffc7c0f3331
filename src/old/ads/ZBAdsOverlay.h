// Older overlay for a full-screen ad, with a close button and a button to buy the removal of all ads. Use
// zblibrary/ads/ZBAds.h instead, which needs no overlay.
#pragma once

#include <string>
#include <vector>

#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "platform/Scene.h"

namespace old::ads {

class ZBAdsOverlay : public Scene {
public:
    struct Params {
        // These functions show and hide the ad, which isn't part of the overlay.
        Callback<void(const Rect& frame)> showFullWebView;
        Callback<void()> hideFull;
        std::string removeAdsProductName{};
    };
    explicit ZBAdsOverlay(Params params);

    void onEnter() override;
    void onExit() override;  // hides the ad

private:
    void buy();
    void close();

    Params params_;
    const Subscription backKey_;  // blocks the back key for the screen below
    std::vector<Subscription> purchase_;
};

}  // namespace old::ads
