// What the player has of coins and diamonds, as it stands over every screen of the game.
//
//     add<CurrencyHolder>(Currencies::coins({300, 20})).start();
#pragma once

#include "zblibrary/economy/CurrencyHolder.h"

namespace Currencies {

CurrencyHolder::Params coins(Point position);
CurrencyHolder::Params diamonds(Point position);

}  // namespace Currencies
