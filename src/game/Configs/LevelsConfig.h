// The experience that each player level needs, and the rewards of the levels.
#pragma once

#include "zblibrary/economy/Product.h"
#include "zblibrary/progress/ZBPlayerLevelManager.h"

ZBPlayerLevelManager::Params playerLevels();

// Returns the reward for reaching a level. Levels after the end of the table get its last reward.
CreditEntry levelReward(int level);
