// How it all ended: a film after the last step of the journey, and the way back to the title.
#pragma once

#include "platform/Scene.h"
#include "zblibrary/effects/SkeletonFigure.h"
#include "zblibrary/life/ZBContentStack.h"

class ScreenFinalCutScene : public Scene {
public:
    ScreenFinalCutScene();

    void onEnter() override;
    void onExit() override;

private:
    void congratulate();

    Group& content_;
    SkeletonFigure& film_;
    ZBContentStack& contentStack_;
    Subscription backKey_;
};
