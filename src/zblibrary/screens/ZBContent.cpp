#include "zblibrary/screens/ZBContent.h"

#include <utility>

#include "platform/Errors.h"
#include "zblibrary/screens/ZBContentStack.h"

ZBContent::ZBContent(ZBContentStack& stack) : contentStack(stack) {
    visible = false;
    alpha = 0;
}

void ZBContent::onStart() {
    phase_ = Phase::kOpening;
    visible = true;
    contentStack.listenForBackKey();
    contentStack.onTopChanged();
    Touches::cancelAll();  // a finger may still be holding a button that is now covered
    Errors::protect([this] { onOpening(); });
    if (!parent() || phase_ != Phase::kOpening) return;
    animate(&ZBContent::animateIn, [this] {
        if (phase_ != Phase::kOpening) return;
        phase_ = Phase::kOpen;
        contentStack.onTopChanged();
        onOpened();
    });
}

// If the content stops during its opening animation, hides it, because the player couldn't close a half-open
// popup.
void ZBContent::onStop() {
    if (std::exchange(phase_, Phase::kStopped) == Phase::kOpening) visible = false;
    if (parent()) contentStack.onTopChanged();
    onStopped();
}

void ZBContent::whenClosed(Callback<void()> listener) {
    closeListeners_.push_back(std::move(listener));
    const bool isWaitingToPop = phase_ == Phase::kStopped && willPop_;
    if (isWaitingToPop || (isRemoved() && !parent())) notifyClosed();
}

void ZBContent::finish(Callback<void()> onClosed) {
    if (onClosed) whenClosed(std::move(onClosed));
    if (!parent()) return notifyClosed();  // already removed from the stack
    if (phase_ == Phase::kStopped && !willPop_) return contentStack.popOrStopContent(*this);
    if (phase_ == Phase::kClosing || phase_ == Phase::kStopped) return;
    phase_ = Phase::kClosing;
    contentStack.onTopChanged();
    Touches::cancelAll();  // another finger may still be holding one of its buttons
    animate(&ZBContent::animateOut, [this] {
        visible = false;
        contentStack.popOrStopContent(*this);
    });
}

// Plays the animation and then calls `onDone`, unless the content was removed. If the animation throws, calls
// `onDone` immediately, so that the screen doesn't stay locked.
void ZBContent::animate(Animation animation, const Callback<void()>& onDone) {
    const Callback<void()> done = [self = WeakRef<ZBContent>(this), onDone] {
        if (self) onDone();
    };
    if (!Errors::protect([&] { (this->*animation)(done); })) done();
}

void ZBContent::notifyClosed() {
    for (const auto& call : std::exchange(closeListeners_, {})) call();
}

void ZBContent::animateIn(Callback<void()> onDone) {
    tweens.start("open", Tween::to(*this, {.alpha = 1, .onStop = std::move(onDone)}));
}

void ZBContent::animateOut(Callback<void()> onDone) {
    tweens.start("close", Tween::to(*this, {.alpha = 0, .onStop = std::move(onDone)}));
}
