// A popup, a dialogue, a fade: what lies over a screen for a while, on its content stack.
#pragma once

#include <vector>

#include "platform/Callback.h"
#include "platform/Node.h"
#include "zblibrary/screens/ZBGameObject.h"

class ZBContentStack;

// Built hidden and shown by its start.
class ZBContent : public Group, public ZBGameObject {
public:
    explicit ZBContent(ZBContentStack& stack);

    // Closes it, takes it off its stack and only then calls back, so that the next content can be pushed
    // there.
    void finish(Callback<void()> onClosed = {});

    // Heard when it has left its stack, whoever closed it, or at once if it is gone already:
    //
    //     popups.pushContentAndStart<Shop>().whenClosed([this] { resume(); });
    void whenClosed(Callback<void()> listener);

    // From its start until it begins to close.
    bool isActive() const { return phase_ == Phase::kOpening || phase_ == Phase::kOpen; }

    std::string_view kind() const override { return "content"; }

protected:
    virtual void onOpening() {}  // it has started, and is about to open
    virtual void onOpened() {}   // it stands
    virtual void onBackKey() {}  // while it stands on top of its stack
    virtual void onHidden() {}   // it has stopped

    // Another one opens or stands above it, or does so no more: its edges needn't look out from behind.
    virtual void onCoveredChanged(bool /*isCovered*/) {}
    virtual bool hidesOthers() const { return true; }

    // How it appears and goes. Both must call back once, whether they come to their end or are cancelled.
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
    void notifyClosed();  // the stack tells it, whichever way it went

    Phase phase_ = Phase::kBuilt;
    bool willPop_ = false;                          // as soon as it lies on top of its stack
    std::vector<Callback<void()>> closeListeners_;  // each is told once
};
