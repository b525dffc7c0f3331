// Lets the player rate the game in its store: in a popup of the phone or on a web page.
#pragma once

#include "zblibrary/prompts/ZBRatingConfig.h"

// Phones provide this plug-in under the name "rate"; see NativePlugin.h.
class RatePlugin {
public:
    virtual ~RatePlugin() = default;
    virtual bool show(const ZBRatingConfig& game) = 0;  // returns false if the popup can't be shown
};

namespace ZBRate {

bool canRate(const ZBRatingConfig& config);
// Returns false if the game can't be rated. True doesn't guarantee that the player has seen the popup.
bool rate(const ZBRatingConfig& config);

}  // namespace ZBRate
