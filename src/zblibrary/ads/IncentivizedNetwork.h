// The rewarded videos of an ad network. `AdNetwork::videos` returns this interface.
#pragma once

#include "platform/Callback.h"
#include "platform/Json.h"

class IncentivizedNetwork {
public:
    virtual ~IncentivizedNetwork() = default;

    // Called after `AdNetwork::init`, with the parameters for videos from the ads document (AdsDocument.h).
    virtual void additionalIncentivizedSetup(const Json&) {}

    virtual bool hasOfferAvailable() const = 0;

    // Shows a video. Later, calls `onClose` with true if the player has watched it to the end. Networks whose
    // videos have sound also send kZBAdsWillStartVideo and kZBAdsDidStopVideo; see AdNotifications.h.
    virtual void showIncentivizedInterstitial(Callback<void(bool)> onClose, bool showCloseButton) = 0;
};
