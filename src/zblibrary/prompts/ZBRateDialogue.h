// By default, ZBContentFeedback shows this dialog to players who have chosen at least four stars.
#pragma once

#include "zblibrary/prompts/ThreeWayQuestion.h"
#include "zblibrary/prompts/ZBRatingConfig.h"

struct ZBRateDialogue {
    ZBRatingConfig rateAlert;
    UnavailableAlert unavailable{"Rate Alert", "Rate is unavailable at the moment."};

    bool show() const;  // returns false and shows `unavailable` if `ZBRate::canRate` returns false
};
