// Version 2 of the player's data: new forging times, two stronger weapons, and a chance of more energy for
// two items. A new player's database already has all of it.
#pragma once

namespace UpdateToCraftAndPower {

// Doing it twice does no harm.
bool updateItems();

}  // namespace UpdateToCraftAndPower
