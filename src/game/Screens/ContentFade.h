// Covers a screen with one colour and uncovers it again: how screens appear and how they leave.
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

    // The two ways in which every screen uses it: uncover `content` as it appears, and cover it before
    // `next`.
    static void enter(ZBContentStack& stack, Node& content, double time = 200);
    static void leave(ZBContentStack& stack, Node& content, std::function<void()> next, double time = 200);

protected:
    void open(std::function<void()> onDone) override;
    void close(std::function<void()> onDone) override;
    void onOpened() override;

private:
    Params params_;
};
