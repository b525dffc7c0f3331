// An old update of the player's database, to version 2: new forging times, two stronger weapons, and two
// items that give energy more often. This update has no effect any more, because `UpdateTables` runs
// afterwards and replaces all these values.
#pragma once

namespace UpdateToCraftAndPower {

// Called by `ZBVersion` if the saved data is older than version 2. Returns true, which means success.
bool updateItems();

}  // namespace UpdateToCraftAndPower
