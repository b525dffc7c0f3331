// The two clocks of the program.
#pragma once

#include "platform/Callback.h"

namespace Clock {

// The frame clock: ms since the program started. Constant within a frame; stops while the program is
// suspended.
double frameTimestamp();

// The wall clock of the device: seconds since 1 January 1970, with a fraction. It continues while the program
// is suspended, and the player can set it back.
double wallTime();

// Replaces the wall clock in tests and scripts. An empty function restores the clock of the device.
void replaceWallTime(Callback<double()> source);

}  // namespace Clock
