// An old update of the player's database, to version 2: new forging times, two stronger weapons, and two
// items that give energy more often. This update has no effect any more, because `UpdateTables` runs
// afterwards and replaces all these values.
#pragma once

namespace UpdateToCraftAndPower {

bool updateItems();  // always returns true, which means success for `ZBVersion`

}  // namespace UpdateToCraftAndPower
