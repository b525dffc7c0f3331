// Brings the words, numbers, pictures and new things of this build into the player's database at every start:
// his may be older, or damaged. What he owns, wears, has found and has claimed stays his.
#pragma once

namespace UpdateTables {

// Doing it twice does no harm.
void updateFromDefaults();

}  // namespace UpdateTables
