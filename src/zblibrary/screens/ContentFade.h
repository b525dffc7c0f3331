// Covers a screen with a colour and uncovers it again. To change between screens, use `ZBScreen::fadeIn` and
// `ZBScreen::fadeOutTo` instead.
#pragma once

#include "platform/Callback.h"
#include "zblibrary/screens/ZBContentStack.h"

class ContentFade : public ZBContent {
public:
    struct Params {
        double initialAlpha = 0;
        double fadeInTime = 0;  // ms from `initialAlpha` to `fadeInAlpha`
        double fadeInAlpha = 1;
        Callback<void()> onFadeIn;  // called after the fade-in, when the colour covers the screen
        double fadeOutTime = 0;     // ms from `fadeInAlpha` to `fadeOutAlpha`
        double fadeOutAlpha = 0;
        Callback<void()> onFadeOut;  // called after the fade-out
        Color color{0, 0, 0, 1};
    };
    ContentFade(ZBContentStack& stack, Params params);

protected:
    bool hidesOthers() const override { return false; }  // popups below stay visible during the fade
    void animateIn(Callback<void()> onDone) override;
    void animateOut(Callback<void()> onDone) override;
    void onOpened() override;

private:
    Params params_;
};
