#include "zblibrary/life/ZBContent.h"

#include <utility>

#include "platform/Errors.h"
#include "zblibrary/life/ZBContentStack.h"

ZBContent::ZBContent(ZBContentStack& stack) : contentStack(stack) {
    visible = false;
    alpha = 0;
}

void ZBContent::onStart() {
    phase_ = Phase::kOpening;
    visible = true;
    contentStack.takeBackKey();
    contentStack.followTop();
    animateIn([this] {
        if (phase_ != Phase::kOpening) return;
        phase_ = Phase::kOpen;
        contentStack.followTop();
        onOpened();
    });
    onShown();
}

void ZBContent::onStop() {
    phase_ = Phase::kStopped;
    onHidden();
}

void ZBContent::finish(std::function<void()> onClosed) {
    if (onClosed) whenClosed(std::move(onClosed));
    if (!parent()) return hasLeft();  // somebody else has popped it already
    if (phase_ == Phase::kClosing || phase_ == Phase::kStopped) return;
    phase_ = Phase::kClosing;
    contentStack.followTop();
    animateOut([this] {
        visible = false;
        contentStack.popOrStopContent(*this);
    });
}

void ZBContent::hasLeft() {
    for (const auto& call : std::exchange(whenClosed_, {})) Errors::protect(call);
}

void ZBContent::animateIn(std::function<void()> onDone) {
    tweens.start("open", Tween::to(*this, {.alpha = 1, .onStop = std::move(onDone)}));
}

void ZBContent::animateOut(std::function<void()> onDone) {
    tweens.start("close", Tween::to(*this, {.alpha = 0, .onStop = std::move(onDone)}));
}
