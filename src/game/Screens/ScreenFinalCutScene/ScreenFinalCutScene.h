// The film at the end of the game. After it, a popup leads back to the title.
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
    void onBackKey() override {}  // this film can't be skipped
    void congratulate();

    SkeletonFigure& film_;
};
