// Shows the balloon that was just forged, and after it the continent that it can reach.
#pragma once

#include "game/Configs/UpgradableConfig.h"
#include "game/Popups/InfoPopup.h"

class PopupBalloonUnlock : public InfoPopup {
public:
    PopupBalloonUnlock(ZBContentStack& stack, const BalloonLevelInfo& balloon);

private:
    void onBackKey() override { close(); }
    void close();

    const int unlockedLevel_;
};

class PopupContinentUnlock : public InfoPopup {
public:
    PopupContinentUnlock(ZBContentStack& stack, int continent);

private:
    void onBackKey() override { close(); }
    void close();
};
