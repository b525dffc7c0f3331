// The film before the first dig site of a new player. It can be skipped.
#pragma once

#include "zblibrary/effects/SkeletonFigure.h"
#include "zblibrary/screens/ZBScreen.h"
#include "zblibrary/widgets/StyledText.h"

class ScreenInitialCutScene : public ZBScreen {
public:
    static constexpr const char* kPictures[] = {"assets/ScreenInitialCutScene/InitialCutScene-sheet.png"};

    ScreenInitialCutScene();

private:
    void onStart() override;
    void onStop() override;
    void onBackKey() override;
    void offerToSkip();
    void skip();
    void goToDigSite();

    SkeletonFigure& film_;
    StyledText& skipButton_;
};
