#pragma once

#include "zblibrary/storage/ZBCredits.h"

// Returns the start amount of everything that the wallet counts, such as coins and materials. Only temporary
// credits are missing: `kHurryCredit`, and the uncollected drops in Rewards.cpp. `GameManager::reset`
// restores most of these amounts.
const ZBCredits::Amounts& startingCredits();
