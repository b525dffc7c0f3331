// Updates the player's database to version 2: new crafting times, two stronger weapons, and two items that
// give energy more often. Changing the values here has no effect, because `UpdateTables` runs afterwards and
// replaces them.
#pragma once

namespace UpdateToCraftAndPower {

// An update step for `ZBVersionConfig::fixtures`. Returns true, which means success.
bool updateItems();

}  // namespace UpdateToCraftAndPower
