// A new beginning for a player who asks for one.
#pragma once

#include "zblibrary/core/ZBNotification.h"

// After the reset. A screen that still shows the old game must not save it any more.
inline const Notification<> kGameDataResetedNotification{"kGameDataResetedNotification"};

namespace GameManager {

// The player keeps coins and diamonds, the game without ads, and the upgrades of health and energy.
void reset();

}  // namespace GameManager
