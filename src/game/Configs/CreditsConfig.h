// What a new player owns.
#pragma once

#include "zblibrary/storage/ZBCredits.h"

// Every credit of the game but "kHurryCredit", which exists only while a forge hurries. The game reset writes
// most of these amounts again.
const ZBCredits::Amounts& startingCredits();
