// Lets the player rate the game in its store: on phones usually in a popup, on desktops on a web page.
#pragma once

#include "zblibrary/prompts/ZBRatingConfig.h"

// Native plug-in "rate"; see NativePlugin.h.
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
