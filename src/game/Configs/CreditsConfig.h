#pragma once

#include "zblibrary/storage/ZBCredits.h"

// Returns the start amount of each credit, except for temporary credits: `kHurryCredit`, and the uncollected
// drops in Rewards.cpp. A game reset sets most credits to these amounts again.
const ZBCredits::Amounts& startingCredits();
