// Shows the balloon that was just forged, and then the continent that it can reach.
#pragma once

#include "game/Configs/UpgradableConfig.h"
#include "game/Popups/InfoPopup.h"
#include "platform/Callback.h"

class PopupBalloonUnlock : public InfoPopup {
public:
    PopupBalloonUnlock(ZBContentStack& stack, const BalloonLevelInfo& balloon);
};

class PopupContinentUnlock : public InfoPopup {
public:
    PopupContinentUnlock(ZBContentStack& stack, int continent);

private:
    void animateIn(Callback<void()> onDone) override;
};
