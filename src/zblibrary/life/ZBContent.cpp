#include "zblibrary/life/ZBContent.h"

#include <utility>

#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/life/ZBContentStack.h"
#include "zblibrary/life/ZBTouchLocker.h"

namespace {

constexpr double kMargin = 8;  // of the touch lock beyond the screen

}  // namespace

ZBContent::ZBContent(ZBContentStack& stack) : contentStack(stack) {
    visible = false;
    alpha = 0;
}

void ZBContent::onStart() {
    isActive_ = true;
    visible = true;
    block();
    open([this] {
        if (isClosing_) return;
        unblock();
        if (!isActive_) return;
        backKey_ = ZBBackKeyListeners::insertBackKeyListener([this] { onBackKey(); });
        onOpened();
    });
}

void ZBContent::onStop() { deactivate(); }

void ZBContent::deactivate() {
    isActive_ = false;
    backKey_.end();
}

void ZBContent::finish(std::function<void()> onClosed) {
    if (onClosed) whenClosed_.push_back(std::move(onClosed));
    if (!parent()) return hasLeft();  // somebody else has popped it already
    if (std::exchange(isClosing_, true)) return;
    deactivate();
    block();
    close([this] {
        visible = false;
        contentStack.popOrStopContent(*this);
    });
}

void ZBContent::hasLeft() {
    unblock();
    for (const auto& call : std::exchange(whenClosed_, {})) call();
}

void ZBContent::block() {
    isBlocking_ = true;
    ZBTouchLocker::lockGlobalTouch(contentStack, kMargin);
    backKey_ = ZBBackKeyListeners::insertBackKeyListener([] {});
}

void ZBContent::unblock() {
    if (!std::exchange(isBlocking_, false)) return;
    ZBTouchLocker::unlockTouch(contentStack);
    backKey_.end();
}

void ZBContent::open(std::function<void()> onDone) {
    tweens.start("open", Tween::to(*this, {.alpha = 1, .onStop = std::move(onDone)}));
}

void ZBContent::close(std::function<void()> onDone) {
    tweens.start("close", Tween::to(*this, {.alpha = 0, .onStop = std::move(onDone)}));
}
