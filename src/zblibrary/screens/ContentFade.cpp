#include "zblibrary/screens/ContentFade.h"

#include <utility>

#include "zblibrary/style/Background.h"

ContentFade::ContentFade(ZBContentStack& stack, Params params)
    : ZBContent(stack), params_(std::move(params)) {
    insert(newBackground({params_.color}));
    alpha = params_.initialAlpha;
}

void ContentFade::animateIn(Callback<void()> onDone) {
    tweens.start(Tween::to(
        *this, {.alpha = params_.fadeInAlpha, .time = params_.fadeInTime, .onStop = std::move(onDone)}));
}

void ContentFade::onOpened() {
    alpha = params_.fadeInAlpha;
    params_.onFadeIn();
    finish(std::move(params_.onFadeOut));
}

void ContentFade::animateOut(Callback<void()> onDone) {
    tweens.start(Tween::to(
        *this, {.alpha = params_.fadeOutAlpha, .time = params_.fadeOutTime, .onStop = std::move(onDone)}));
}
