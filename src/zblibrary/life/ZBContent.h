// A popup, a dialogue, a fade: what lies over a screen for a while, on its content stack.
#pragma once

#include <functional>
#include <vector>

#include "platform/Node.h"
#include "zblibrary/life/ZBGameObject.h"

class ZBContentStack;

// Built hidden and shown by its start. While it opens and closes, the stack takes no touches and the back key
// does nothing. Whoever overrides onStart or onStop calls the one in here too.
class ZBContent : public Group, public ZBGameObject {
public:
    explicit ZBContent(ZBContentStack& stack);

    // Closes it, takes it off its stack and only then calls back, so that the next content can be pushed
    // there.
    void finish(std::function<void()> onClosed = {});

    // From its start until it begins to close.
    bool isActive() const { return isActive_; }

    std::string_view kind() const override { return "content"; }

protected:
    void onStart() override;
    void onStop() override;

    // How it appears and goes. Both must call back once, whether they come to their end or are cancelled.
    virtual void open(std::function<void()> onDone);
    virtual void close(std::function<void()> onDone);

    virtual void onOpened() {}
    virtual void onBackKey() {}  // while it is open

    ZBContentStack& contentStack;

private:
    friend ZBContentStack;
    void deactivate();
    void block();
    void unblock();
    void hasLeft();  // the stack tells it, whichever way it went

    bool isActive_ = false;
    bool isClosing_ = false;
    bool isBlocking_ = false;
    bool willPop_ = false;  // as soon as it lies on top of its stack
    Subscription backKey_;
    std::vector<std::function<void()>> whenClosed_;
};
