// Where a dead hero rests until he comes back to life, by time or for coins.
#pragma once

#include "platform/Scene.h"
#include "zblibrary/life/ZBContentStack.h"
#include "zblibrary/motion/Tasks.h"
#include "zblibrary/widgets/ButtonWidget.h"

class ReviveDeze;
class ReviveMeter;

class ScreenRevive : public Scene {
public:
    ScreenRevive();

    void onEnter() override;
    void onExit() override;
    void onOverlayBegan() override;
    void onOverlayEnded() override;

private:
    void addBackground();
    void addButtons();
    void waitForRevival();
    void reviveNow();
    void rise();
    void showSettings();

    Group& content_;
    Node* diru_;
    ReviveDeze* deze_;
    ReviveMeter* reviveMeter_;
    ButtonWidget* reviveButton_;
    ZBContentStack& contentStack_;

    Tween rising_;
    Timer leaving_;
    Subscription revival_;
    Subscription shopRequests_;
    Subscription exitConfirmation_;
};
