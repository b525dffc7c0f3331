// The shape of every network that has videos with a reward for the player.
#pragma once

#include "platform/Callback.h"
#include "platform/Json.h"

class IncentivizedNetwork {
public:
    virtual ~IncentivizedNetwork() = default;

    // Called right after the start, with what the ads document says about its videos.
    virtual void additionalIncentivizedSetup(const Json&) {}

    virtual bool hasOfferAvailable() const = 0;

    // One with a sound of its own tells of its start and end; see VideoNotifications.h. `onClose` hears,
    // later, whether the video was watched to its end.
    virtual void showIncentivizedInterstitial(Callback<void(bool)> onClose, bool showCloseButton) = 0;
};
