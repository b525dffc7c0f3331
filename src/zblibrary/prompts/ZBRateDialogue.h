// Asks the player to rate the game, by default after at least four stars in ZBContentFeedback.
#pragma once

#include "zblibrary/prompts/ThreeWayQuestion.h"
#include "zblibrary/prompts/ZBRatingConfig.h"

struct ZBRateDialogue {
    ZBRatingConfig rateAlert;
    UnavailableAlert unavailable{"Rate Alert", "Rate is unavailable at the moment."};

    bool show() const;  // returns false and shows `unavailable` if `ZBRate::canRate` returns false
};
