// Covers a screen with one colour and uncovers it again: how screens appear and how they leave. ZBScreen
// offers the two usual ways.
#pragma once

#include <functional>

#include "zblibrary/life/ZBContentStack.h"

class ContentFade : public ZBContent {
public:
    struct Params {
        double initialAlpha = 0;
        double fadeInTime = 0;  // ms until the colour covers the screen
        double fadeInAlpha = 1;
        std::function<void()> onFadeIn;  // the screen is covered
        double fadeOutTime = 0;          // ms until it is uncovered
        double fadeOutAlpha = 0;
        std::function<void()> onFadeOut;  // the fade has left its stack
        Color color{0, 0, 0, 1};
    };
    ContentFade(ZBContentStack& stack, Params params);

protected:
    void animateIn(std::function<void()> onDone) override;
    void animateOut(std::function<void()> onDone) override;
    void onOpened() override;

private:
    Params params_;
};
