// Resets the saved game when the player asks for it.
#pragma once

#include "zblibrary/core/ZBNotification.h"

// Sent after `reset`. Screens that still show the old game must not save its state any more.
inline const Notification<> kGameDataResetedNotification{"kGameDataResetedNotification"};

namespace GameManager {

// Starts the game again from the beginning. The player keeps coins, diamonds, the purchase that removes ads,
// and the upgrades of health and energy.
void reset();

}  // namespace GameManager
