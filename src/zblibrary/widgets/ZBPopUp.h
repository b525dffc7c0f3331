// Shows one node above all screens, on a half-transparent white background. The screens below receive neither
// touches nor the back key. For popups with animations, see screens/Popup.h.
//
//     ZBPopUp::openPopUp<Calendar>(today);
#pragma once

#include <memory>
#include <utility>

#include "platform/Callback.h"
#include "platform/Node.h"
#include "zblibrary/device/ZBBackKeyListeners.h"

namespace ZBPopUp {

// Closes the popup, if one is open. Calls `then` in any case.
void closePopUp(Callback<void()> then = {});

// Used by `openPopUp`. Closes the open popup and creates the background of the new one. Returns an empty
// group for the new popup. `backKey` is cancelled when the new popup closes.
Group& open(Subscription backKey);

// Used by `openPopUp`. Sets a function that is called once when the popup closes.
void setClean(Callback<void()> clean);

// Opens a popup. If T has a function `clean`, it is called when the popup closes.
template <class T, class... Args>
T& openPopUp(Args&&... args) {
    // Block the back key first, so that a back key listener of T has priority. Create T before `open` adds a
    // background, which would stay on the screen if the constructor threw.
    Subscription backKey = ZBBackKeyListeners::insertBackKeyListener([] {});
    auto made = std::make_unique<T>(std::forward<Args>(args)...);
    T& popup = open(std::move(backKey)).insert(std::move(made));
    if constexpr (requires { popup.clean(); }) setClean([&popup] { popup.clean(); });
    return popup;
}

}  // namespace ZBPopUp
