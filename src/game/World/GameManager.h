// Resets the saved game when the player asks for it.
#pragma once

#include "zblibrary/core/ZBNotification.h"

// Sent after the reset. Screens that still show the old game must not save it any more.
inline const Notification<> kGameDataResetedNotification{"kGameDataResetedNotification"};

namespace GameManager {

// The player keeps coins, diamonds, the purchase that removes ads, and the upgrades of health and energy.
void reset();

}  // namespace GameManager
