// Base class for popups, fades and everything else that covers a screen for a while. A ZBContentStack
// contains them.
#pragma once

#include <vector>

#include "platform/Callback.h"
#include "platform/Node.h"
#include "zblibrary/screens/ZBGameObject.h"

class ZBContentStack;

// A popup or another layer above a screen. Invisible until `pushContentAndStart` or `start` is called.
class ZBContent : public Group, public ZBGameObject {
public:
    explicit ZBContent(ZBContentStack& stack);

    // Closes the content and then calls `onClosed`, which can push the next content. If this is the topmost
    // content, it is removed from its stack before the call. Otherwise, it stays in the stack, invisible,
    // until the contents above it are removed.
    void finish(Callback<void()> onClosed = {});

    // Calls `listener` when the content has closed for any reason. If it is already closed, calls `listener`
    // immediately. If the stack is removed without being stopped first, doesn't call `listener`.
    //
    //     popups.pushContentAndStart<Shop>().whenClosed([this] { resume(); });
    void whenClosed(Callback<void()> listener);

    // True from the start of the content until it starts to close or is stopped.
    bool isActive() const { return phase_ == Phase::kOpening || phase_ == Phase::kOpen; }

    std::string_view kind() const override { return "content"; }

protected:
    virtual void onOpening() {}  // called before the opening animation
    virtual void onOpened() {}
    virtual void onBackKey() {}  // only called for the topmost content, when it is fully open
    virtual void onStopped() {}  // called after the closing animation, or when the content is stopped earlier

    // Called when a content of the stack opens or closes. `isCovered` is true while an active content above
    // this one returns true for `hidesOthers`. This content can then hide, so that its edges don't show.
    virtual void onCoveredChanged(bool /*isCovered*/) {}
    virtual bool hidesOthers() const { return true; }

    // The opening and closing animations. They must call `onDone` once, even if they are cancelled.
    virtual void animateIn(Callback<void()> onDone);
    virtual void animateOut(Callback<void()> onDone);

    ZBContentStack& contentStack;

private:
    friend ZBContentStack;
    enum class Phase { kBuilt, kOpening, kOpen, kClosing, kStopped };

    using Animation = void (ZBContent::*)(Callback<void()> onDone);
    void animate(Animation animation, const Callback<void()>& onDone);

    void onStart() final;
    void onStop() final;
    void notifyClosed();  // calls all `whenClosed` listeners once

    Phase phase_ = Phase::kBuilt;
    bool willPop_ = false;  // the stack removes this content when it becomes the topmost one
    std::vector<Callback<void()>> closeListeners_;
};
