// Updates the player's database to version 2: new crafting times, two stronger weapons, and two items that
// give energy more often. New players start with a newer database. Changing the values here has no effect,
// because at the same start `UpdateTables` replaces them with the current ones.
#pragma once

namespace UpdateToCraftAndPower {

// Can be called repeatedly.
bool updateItems();

}  // namespace UpdateToCraftAndPower
