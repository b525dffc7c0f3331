// A scene over the game that frames an ad of the earlier service, with a way to buy ads off.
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
        // The service's two operations, which are handed in.
        Callback<void(const Rect& frame)> showFullWebView;
        Callback<void()> hideFull;
        std::string removeAdsProductName{};
    };
    explicit ZBAdsOverlay(Params params);

    void onEnter() override;
    void onExit() override;  // with its ad, whoever ends it

private:
    void buy();
    void close();

    Params params_;
    const Subscription backKey_;  // kept from what lies beneath
    std::vector<Subscription> purchase_;
};

}  // namespace old::ads
