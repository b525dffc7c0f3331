// Version 2 of the player's data: new forging times, two stronger weapons, and a chance of more energy for
// two items. A new player's database already has all of it. These are the numbers of that day, and stay as
// they are: `UpdateTables` writes today's over them at the same start.
#pragma once

namespace UpdateToCraftAndPower {

// Doing it twice does no harm.
bool updateItems();

}  // namespace UpdateToCraftAndPower
