// How the player grows, and what it earns.
#pragma once

#include <vector>

#include "zblibrary/economy/Product.h"

// What each level takes from the one before it, from level 1 on; the last entry serves every higher level.
const std::vector<double>& levelExperience();

// For reaching a level; past the table's end, what its last level earns.
CreditEntry levelReward(int level);
