// The frame clock, for timers and animations, and the wall clock, for the date and time.
#pragma once

#include "platform/Callback.h"

namespace Clock {

// Returns the time of the frame clock: the total length of all frames so far, in ms. All calls in a frame
// return the same time. The clock stops while the program is suspended.
double frameTimestamp();

// Returns the time of the device's clock: seconds since 1 January 1970, with a fraction. This clock continues
// while the program is suspended, and the player can set it back.
double wallTime();

// Tests and scripts use this function to replace the device's clock. `replaceWallTime({})` restores it.
void replaceWallTime(Callback<double()> source);

}  // namespace Clock
