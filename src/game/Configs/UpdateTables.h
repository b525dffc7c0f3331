// Brings the words, numbers and new things of this build into a database that the player has had for longer.
// What he owns, wears, has found and has claimed stays his. Every version of the data that changes them can
// use it.
#pragma once

namespace UpdateTables {

// Doing it twice does no harm.
bool updateFromDefaults();

}  // namespace UpdateTables
