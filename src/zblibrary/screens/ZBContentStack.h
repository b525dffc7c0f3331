// A stack of popups and other contents; the last one is on top. Each ZBScreen has such a stack, `popups`. The
// screen starts it, and stops it on exit.
//
//     stack_.pushContentAndStart<PopupGeneric>({.title = "LEVEL UP!", .buttons = {"Ok"}});
#pragma once

#include <algorithm>
#include <memory>
#include <utility>

#include "platform/Callback.h"
#include "zblibrary/core/ReentrancyGuard.h"
#include "zblibrary/screens/ZBContent.h"

// Covered contents keep running. Only the topmost content receives the back key. While it opens or closes,
// the back key is blocked, and so are touches on the stack and everything below it.
//
// `stackIndex` counts from 1 at the bottom, or from the top: -1 is the topmost content, -2 the one below it.
class ZBContentStack : public Group, public ZBGameObject {
public:
    ZBContentStack() : contents_(add<Contents>(*this)) { ignoresPauseAll = true; }

    bool isEmpty() const { return contents_.children().empty(); }
    ZBContent* peekContent(int stackIndex = -1) const;      // default: the topmost; null if there is none
    int getIndexOfContent(const ZBContent& content) const;  // 1: at the bottom; 0: not in this stack

    // All `push...` functions create a content of type T. They pass the stack to its constructor, followed by
    // `args` or `params`.
    template <class T, class... Args>
    T& pushContentAndStart(Args&&... args) {
        return startContent(pushContent<T>(std::forward<Args>(args)...));
    }
    template <class T>
    T& pushContentAndStart(typename T::Params params) {
        return startContent(pushContent<T>(std::move(params)));
    }
    template <class T, class... Args>
    void pushContentAndStartWithLoading(Args... args) {
        showLoading([=, this] { pushContentAndStart<T>(args...); });
    }
    template <class T>
    void pushContentAndStartWithLoading(typename T::Params params) {
        showLoading([this, params = std::move(params)] { pushContentAndStart<T>(params); });
    }
    template <class T, class... Args>
    T& pushContent(Args&&... args) {
        return pushContentAtIndex<T>(0, std::forward<Args>(args)...);
    }
    template <class T>
    T& pushContent(typename T::Params params) {
        return pushContentAtIndex<T>(0, std::move(params));
    }
    template <class T, class... Args>
    T& pushContentAtIndex(int stackIndex, Args&&... args) {  // index 0: on top
        return insertContent(std::make_unique<T>(*this, std::forward<Args>(args)...), fromBottom(stackIndex));
    }
    template <class T>
    T& pushContentAtIndex(int stackIndex, typename T::Params params) {
        return insertContent(std::make_unique<T>(*this, std::move(params)), fromBottom(stackIndex));
    }

    template <class T, class... Args>
    T* pushUnderContent(const ZBContent& upper, Args&&... args) {  // null if `upper` isn't in this stack
        const int stackIndex = getIndexOfContent(upper);
        return stackIndex ? &pushContentAtIndex<T>(stackIndex, std::forward<Args>(args)...) : nullptr;
    }
    template <class T>
    T* pushUnderContent(const ZBContent& upper, typename T::Params params) {
        const int stackIndex = getIndexOfContent(upper);
        return stackIndex ? &pushContentAtIndex<T>(stackIndex, std::move(params)) : nullptr;
    }

    // Stops and removes the content. Then also removes the new topmost content if `setWillPopContent` was
    // called for it.
    void popContentAtIndex(int stackIndex);
    void popContent() { popContentAtIndex(-1); }
    void popAllContents();

    // Removes a content that has closed. If other contents are above it, only stops it now, and removes it
    // when they are gone.
    void popOrStopContent(ZBContent& content);
    void stopContent(ZBContent& content) { content.stop(); }  // without removing it

    // Removes the content later, when no other content is above it any more.
    void setWillPopContent(ZBContent& content) { content.willPop_ = true; }

    std::string_view kind() const override { return "content stack"; }

protected:
    void onStop() override { popAllContents(); }

private:
    friend ZBContent;

    // Notices when a content is removed, even by `Node::remove`. If the content was opening or closing, the
    // screen is locked and must be unlocked.
    class Contents : public Group {
    public:
        explicit Contents(ZBContentStack& stack) : stack_(stack) {}

    private:
        void onChildRemoved(Node& content) override {
            stack_.onContentRemoved(static_cast<ZBContent&>(content));
        }
        ZBContentStack& stack_;
    };

    // Returns the topmost content that was started and hasn't stopped; null if there is none.
    ZBContent* topActiveContent() const;
    void listenForBackKey();  // puts this stack first in the list of back key listeners
    void onContentRemoved(ZBContent& content);
    void onTopChanged();  // locks or unlocks touches, and updates which contents are covered

    void showLoading(Callback<void()> next);
    int fromBottom(int stackIndex) const;

    template <class T>
    T& insertContent(std::unique_ptr<T> content, int stackIndex) {
        if (!isBeingEmptied_) start();  // without `start`, `stop` would do nothing and leave the content here
        return contents_.insert(std::move(content), std::max(stackIndex - 1, 0));
    }

    // Starts the content, but not while `popAllContents` is running: two contents that open each other when
    // they close would cause an endless loop. `popAllContents` also removes the new content, and its
    // `whenClosed` listeners are called later.
    template <class T>
    T& startContent(T& content) {
        if (!isBeingEmptied_) content.start();
        return content;
    }

    Group& contents_;
    Subscription backKey_;
    bool isBeingEmptied_ = false;
    ReentrancyGuard deferredCalls_;
};
