// The two clocks of the program.
#pragma once

#include "platform/Callback.h"

namespace Clock {

// Milliseconds since the start; stands still while the program is suspended. Constant within a frame.
double now();

// Seconds since 1 January 1970 with a fraction, as the device tells it; runs on while the program is
// suspended and may be set back by the player.
double wallTime();

// Replaces the wall clock, for tests and scripted play; an empty function brings the device's own back.
void replaceWallTime(Callback<double()> source);

}  // namespace Clock
