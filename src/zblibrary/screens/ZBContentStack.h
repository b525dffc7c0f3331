// The popups and other overlays of one screen, the last one on top. A screen owns one stack, starts it, and
// stops it when it is left.
//
//     stack_.pushContentAndStart<PopupGeneric>({.title = "LEVEL UP!", .buttons = {"Ok"}});
#pragma once

#include <algorithm>
#include <memory>
#include <utility>

#include "platform/Callback.h"
#include "zblibrary/core/ReentrancyGuard.h"
#include "zblibrary/screens/ZBContent.h"

// A covered content goes on running. The topmost one alone is touched and hears the back key, and only while
// it neither opens nor closes.
//
// A place is counted from 1 at the bottom, or from the top: -1 is the top, -2 the one below it.
class ZBContentStack : public Group, public ZBGameObject {
public:
    ZBContentStack() : contents_(add<Contents>(*this)) { ignoresPauseAll = true; }

    bool isEmpty() const { return contents_.children().empty(); }
    ZBContent* peekContent(int stackIndex = -1) const;      // null when there is none
    int getIndexOfContent(const ZBContent& content) const;  // 0 when it isn't here

    // A content is made with its stack, followed by `args` or by its record of parameters.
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
    T& pushContentAtIndex(int stackIndex, Args&&... args) {  // 0 is above the top
        return insertContent(std::make_unique<T>(*this, std::forward<Args>(args)...), fromBottom(stackIndex));
    }
    template <class T>
    T& pushContentAtIndex(int stackIndex, typename T::Params params) {
        return insertContent(std::make_unique<T>(*this, std::move(params)), fromBottom(stackIndex));
    }

    template <class T, class... Args>
    T* pushUnderContent(const ZBContent& upper, Args&&... args) {  // null when that one isn't here
        const int stackIndex = getIndexOfContent(upper);
        return stackIndex ? &pushContentAtIndex<T>(stackIndex, std::forward<Args>(args)...) : nullptr;
    }
    template <class T>
    T* pushUnderContent(const ZBContent& upper, typename T::Params params) {
        const int stackIndex = getIndexOfContent(upper);
        return stackIndex ? &pushContentAtIndex<T>(stackIndex, std::move(params)) : nullptr;
    }

    // Stops the content and removes it, and with it those below that only waited to be on top.
    void popContentAtIndex(int stackIndex);
    void popContent() { popContentAtIndex(-1); }
    void popAllContents();

    // For a content that is done. One that others still cover is stopped now and popped when they are gone.
    void popOrStopContent(ZBContent& content);
    void stopContent(ZBContent& content) { content.stop(); }                 // leaves it where it lies
    void setWillPopContent(ZBContent& content) { content.willPop_ = true; }  // when it is next on top

    std::string_view kind() const override { return "content stack"; }

protected:
    void onStop() override { popAllContents(); }

private:
    friend ZBContent;

    // Also one that is taken off with `remove` must leave the screen free.
    class Contents : public Group {
    public:
        explicit Contents(ZBContentStack& stack) : stack_(stack) {}

    private:
        void onChildRemoved(Node& content) override {
            stack_.onContentRemoved(static_cast<ZBContent&>(content));
        }
        ZBContentStack& stack_;
    };

    ZBContent* topActiveContent()
        const;                // the topmost that has started and hasn't gone; null when there is none
    void listenForBackKey();  // before all others
    void onContentRemoved(ZBContent& content);  // whichever way it went
    void onTopChanged();  // lets fingers through, or not, and shows what it covers no more

    void showLoading(Callback<void()> next);
    int fromBottom(int stackIndex) const;

    template <class T>
    T& insertContent(std::unique_ptr<T> content, int stackIndex) {
        if (!isBeingEmptied_) start();  // or its contents would not be stopped with it
        return contents_.insert(std::move(content), std::max(stackIndex - 1, 0));
    }

    // What is pushed while the stack is being emptied goes too, without ever having started. Whoever waits
    // for its end hears of it in the next frame: two contents that open each other at their end would go on
    // for ever.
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
