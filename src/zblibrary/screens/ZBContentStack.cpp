#include "zblibrary/screens/ZBContentStack.h"

#include <fmt/core.h>

#include <stdexcept>
#include <utility>

#include "platform/Errors.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/device/ZBDevices.h"
#include "zblibrary/screens/ZBContentLoading.h"
#include "zblibrary/screens/ZBTouchLocker.h"

int ZBContentStack::fromBottom(int stackIndex) const {
    return stackIndex < 1 ? stackIndex + static_cast<int>(contents_.children().size()) + 1 : stackIndex;
}

ZBContent* ZBContentStack::peekContent(int stackIndex) const {
    const auto& all = contents_.children();
    const int index = fromBottom(stackIndex == 0 ? -1 : stackIndex) - 1;
    if (index < 0 || index >= static_cast<int>(all.size())) return nullptr;
    return static_cast<ZBContent*>(all[index].get());
}

int ZBContentStack::getIndexOfContent(const ZBContent& content) const {
    int stackIndex = static_cast<int>(contents_.children().size());
    while (stackIndex > 0 && peekContent(stackIndex) != &content) --stackIndex;
    return stackIndex;
}

ZBContent* ZBContentStack::topActiveContent() const {
    using enum ZBContent::Phase;
    for (int stackIndex = static_cast<int>(contents_.children().size()); stackIndex > 0; --stackIndex) {
        ZBContent* content = peekContent(stackIndex);
        if (content->phase_ != kBuilt && content->phase_ != kStopped) return content;
    }
    return nullptr;
}

void ZBContentStack::listenForBackKey() {
    backKey_ = ZBBackKeyListeners::insertBackKeyListener([this] {
        if (ZBContent* top = topActiveContent(); top && top->phase_ == ZBContent::Phase::kOpen)
            top->onBackKey();
    });
}

void ZBContentStack::onTopChanged() {
    const ZBContent* top = topActiveContent();
    if (!top) backKey_.cancel();
    if (top && top->phase_ != ZBContent::Phase::kOpen)
        ZBTouchLocker::lockGlobalTouch(*this);
    else
        ZBTouchLocker::unlockTouch(*this);

    bool isCovered = false;
    for (int stackIndex = static_cast<int>(contents_.children().size()); stackIndex > 0; --stackIndex) {
        ZBContent* content = peekContent(stackIndex);
        Errors::protect([&] { content->onCoveredChanged(isCovered); });
        isCovered = isCovered || (content->isActive() && content->hidesOthers());
    }
}

void ZBContentStack::onContentRemoved(ZBContent& content) {
    if (const ZBContent* top = peekContent(); top && top->willPop_) popContent();
    onTopChanged();
    if (!isBeingEmptied_ || content.phase_ != ZBContent::Phase::kBuilt) return content.notifyClosed();
    for (auto& call : std::exchange(content.closeListeners_, {}))
        deferredCalls_.defer([self = WeakRef<ZBContentStack>(this), call = std::move(call)] {
            if (self) call();
        });
}

void ZBContentStack::showLoading(Callback<void()> next) {
    if (ZBDevices::platform().simulator) return next();
    pushContentAndStart<ZBContentLoading>({.callback = std::move(next)});
}

void ZBContentStack::popContentAtIndex(int stackIndex) {
    if (isEmpty()) {
        Errors::warn("WARNING : ZBContentStack : attempting to popContent on an empty contentStack .");
        return;
    }
    ZBContent* popped = stackIndex == 0 ? nullptr : peekContent(stackIndex);
    if (!popped)
        throw std::out_of_range(
            fmt::format("WARNING : ZBContentStack : popContentAtIndex : there is no content at index {} .",
                        fromBottom(stackIndex)));
    popped->stop();
    // If `popped` is the topmost content and was closing, `stop` has already removed it. Then `remove` does
    // nothing, and the pointer is still valid, because removed nodes exist until the end of the frame.
    popped->remove();
}

void ZBContentStack::popAllContents() {
    // True if a callback of a content calls this function while it is already running.
    const bool wasBeingEmptied = std::exchange(isBeingEmptied_, true);
    while (!isEmpty()) popContent();
    isBeingEmptied_ = wasBeingEmptied;
}

void ZBContentStack::popOrStopContent(ZBContent& content) {
    if (peekContent() == &content) return popContent();
    setWillPopContent(content);
    stopContent(content);
    content.notifyClosed();
}
