// How it all ended: a film after the last step of the journey, and the way back to the title.
#pragma once

#include "zblibrary/effects/SkeletonFigure.h"
#include "zblibrary/screens/ZBScreen.h"

class ScreenFinalCutScene : public ZBScreen {
public:
    static constexpr const char* kPictures[] = {"assets/ScreenFinalCutScene/FinalCutScene-sheet.png"};

    ScreenFinalCutScene();

private:
    void onStart() override;
    void onStop() override;
    void onBackKey() override {}  // nobody skips this one
    void congratulate();

    SkeletonFigure& film_;
};
