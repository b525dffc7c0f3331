// A list of listeners for the device's back key. Only the first listener in the list is called. Without a
// listener, the key does nothing: it never closes the game automatically.
#pragma once

#include "platform/Callback.h"
#include "platform/Listeners.h"

namespace ZBBackKeyListeners {

void start();
void stop();

// Inserts a listener at `index`; 1 is the front of the list. The listener is removed when the subscription is
// destroyed.
Subscription insertBackKeyListener(Callback<void()> listener, int index = 1);

// Removes all other listeners and adds this one, despite the name of the function.
Subscription addBackKeyListener(Callback<void()> listener);
void removeAllBackKeyListeners();

// Shows a dialog. The game quits if the player confirms.
void confirmExitApp();

// Adds `confirmExitApp` at the end of the list. So it is called only if there is no other listener.
Subscription addHomeBackKeyListener();

}  // namespace ZBBackKeyListeners
