#pragma once

#include "zblibrary/storage/ZBCredits.h"

// Returns what a new player has in the wallet: the amounts of diamonds, energy, materials and so on.
const ZBCredits::Amounts& startingCredits();
