// How it all began: a film that a new player sees, or skips, before his first dig site.
#pragma once

#include "platform/Scene.h"
#include "zblibrary/effects/SkeletonFigure.h"
#include "zblibrary/life/ZBContentStack.h"
#include "zblibrary/widgets/StyledText.h"

class ScreenInitialCutScene : public Scene {
public:
    ScreenInitialCutScene();

    void onEnter() override;
    void onExit() override;

private:
    void offerToSkip();
    void skip();
    void goToDigSite();

    Group& content_;
    SkeletonFigure& film_;
    StyledText& skipButton_;
    Tween skipFading_;
    ZBContentStack& contentStack_;
    Subscription backKey_;
};
