// Who answers the device's back key: whoever stands in front, alone. The key never leaves the program by
// itself.
#pragma once

#include "platform/Callback.h"
#include "platform/Listeners.h"

namespace ZBBackKeyListeners {

void start();
void stop();

// In front of all others, or at another place counted from 1, for as long as the subscription lives.
Subscription insertBackKeyListener(Callback<void()> listener, int index = 1);

// In the place of all others, who are forgotten.
Subscription addBackKeyListener(Callback<void()> listener);
void removeAllBackKeyListeners();

// Asks the player whether he wants to quit.
void confirmExitApp();

// Asks whether to quit, if no other listener took the key.
Subscription addHomeBackKeyListener();

}  // namespace ZBBackKeyListeners
