// The credits of a new player.
#pragma once

#include "zblibrary/storage/ZBCredits.h"

// Contains all credits except temporary ones: "kHurryCredit", and the uncollected drops in Rewards.cpp. A
// game reset restores most of these amounts.
const ZBCredits::Amounts& startingCredits();
