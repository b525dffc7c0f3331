// Covers a screen with one colour and uncovers it again: how screens appear and how they leave. ZBScreen
// offers the two usual ways.
#pragma once

#include "platform/Callback.h"
#include "zblibrary/screens/ZBContentStack.h"

class ContentFade : public ZBContent {
public:
    struct Params {
        double initialAlpha = 0;
        double fadeInTime = 0;  // ms until the colour covers the screen
        double fadeInAlpha = 1;
        Callback<void()> onFadeIn;  // the screen is covered
        double fadeOutTime = 0;     // ms until it is uncovered
        double fadeOutAlpha = 0;
        Callback<void()> onFadeOut;  // the fade has left its stack
        Color color{0, 0, 0, 1};
    };
    ContentFade(ZBContentStack& stack, Params params);

protected:
    bool hidesOthers() const override { return false; }  // the colour does, little by little
    void animateIn(Callback<void()> onDone) override;
    void animateOut(Callback<void()> onDone) override;
    void onOpened() override;

private:
    Params params_;
};
