// How the player grows, and what it earns.
#pragma once

#include "zblibrary/economy/Product.h"
#include "zblibrary/progress/ZBPlayerLevelManager.h"

ZBPlayerLevelManager::Params playerLevels();

// For reaching a level; past the table's end, what its last level earns.
CreditEntry levelReward(int level);
