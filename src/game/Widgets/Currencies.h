// The displays for the player's coins and diamonds.
//
//     add<CurrencyHolder>(Currencies::coins({300, 20})).start();
#pragma once

#include "zblibrary/economy/CurrencyHolder.h"

namespace Currencies {

CurrencyHolder::Params coins(Point position);
CurrencyHolder::Params diamonds(Point position);

}  // namespace Currencies
