// Rates the game in its store: with the phone's own popup, through the phone's host, or on a page.
#pragma once

#include "zblibrary/prompts/ZBRatingConfig.h"

// Provided by a phone as "rate"; see NativePlugin.h.
class RatePlugin {
public:
    virtual ~RatePlugin() = default;
    virtual bool show(const ZBRatingConfig& game) = 0;  // false when it could not be shown
};

namespace ZBRate {

bool canRate(const ZBRatingConfig& config);
bool rate(const ZBRatingConfig& config);  // whether it has begun

}  // namespace ZBRate
