// Updates the player's database at every start, because it may be old or damaged. Texts, numbers, images and
// new entries come from the database of this build. The player's state stays: what they own, wear, have found
// and have claimed.
#pragma once

namespace UpdateTables {

void updateFromDefaults();

}  // namespace UpdateTables
