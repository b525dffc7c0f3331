// The screen of a dead hero, who revives after some time or for coins.
#pragma once

#include "game/Screens/InGameScreen.h"
#include "zblibrary/widgets/ButtonWidget.h"

class ReviveDeze;
class ReviveMeter;

class ScreenRevive : public InGameScreen {
public:
    ScreenRevive();

    void onOverlayEnded() override;

private:
    void onStart() override;
    void onStop() override;
    void addBackground();
    void addButtons();
    void waitForRevival();
    void reviveNow();
    void rise();
    void showSettings();

    Node* diru_;
    ReviveDeze* deze_;
    ReviveMeter* reviveMeter_;

    Subscription revivalSubscription_;
};
