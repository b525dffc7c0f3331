#include "game/Screens/ContentFade.h"

#include <utility>

#include "platform/Screen.h"
#include "zblibrary/style/Background.h"

ContentFade::ContentFade(ZBContentStack& stack, Params params)
    : ZBContent(stack), params_(std::move(params)) {
    insert(newBackground({params_.color})).moveTo(Screen::geometry().visible.center());
    alpha = params_.initialAlpha;
}

void ContentFade::open(std::function<void()> onDone) {
    tweens.start(Tween::to(
        *this, {.alpha = params_.fadeInAlpha, .time = params_.fadeInTime, .onStop = std::move(onDone)}));
}

void ContentFade::onOpened() {
    alpha = params_.fadeInAlpha;
    if (params_.onFadeIn) params_.onFadeIn();
    finish(std::move(params_.onFadeOut));
}

void ContentFade::close(std::function<void()> onDone) {
    tweens.start(Tween::to(
        *this, {.alpha = params_.fadeOutAlpha, .time = params_.fadeOutTime, .onStop = std::move(onDone)}));
}

void ContentFade::enter(ZBContentStack& stack, Node& content, double time) {
    content.visible = false;
    stack.pushContentAndStart<ContentFade>(
        {.initialAlpha = 1, .onFadeIn = [&content] { content.visible = true; }, .fadeOutTime = time});
}

void ContentFade::leave(ZBContentStack& stack, Node& content, std::function<void()> next, double time) {
    stack.pushContentAndStart<ContentFade>({.fadeInTime = time,
                                            .onFadeIn = [&content] { content.visible = false; },
                                            .fadeOutAlpha = 1,
                                            .onFadeOut = std::move(next)});
}
