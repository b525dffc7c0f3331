// One node above every screen, with a white sheet under it that keeps all touches and goes with it. What lies
// beneath doesn't hear the back key either. For popups with an opening and a back key of their own there is
// life/Popup.h.
//
//     ZBPopUp::openPopUp<Calendar>(today);
#pragma once

#include <memory>
#include <utility>

#include "platform/Callback.h"
#include "platform/Node.h"
#include "zblibrary/device/ZBBackKeyListeners.h"

namespace ZBPopUp {

// Removes it and then calls `then`, also when nothing is open.
void closePopUp(Callback<void()> then = {});

// An empty group above the sheet, which holds the back key; what was open before has closed.
Group& open(Subscription backKey);
void setClean(Callback<void()> clean);

// A popup may have a function clean(), which is called before it goes.
template <class T, class... Args>
T& openPopUp(Args&&... args) {
    Subscription backKey = ZBBackKeyListeners::insertBackKeyListener([] {});  // behind any of the popup's own
    auto made = std::make_unique<T>(std::forward<Args>(args)...);  // first: if it throws, no sheet is left
    T& popup = open(std::move(backKey)).insert(std::move(made));
    if constexpr (requires { popup.clean(); }) setClean([&popup] { popup.clean(); });
    return popup;
}

}  // namespace ZBPopUp
