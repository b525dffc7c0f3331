// The heartbeat: everything that moves does so in here.
//
// A frame runs in this order: due timers, tweens, per-frame listeners in the order in which they registered,
// then what was left for the end of the frame (scene changes, the destruction of removed nodes). Input comes
// before and drawing after it; the application calls `advance` between the two, a test calls it by itself.
#pragma once

#include "platform/Callback.h"
#include "platform/Listeners.h"

namespace Frame {

// How long a frame takes, in ms: a thirtieth of a second unless the program has asked for another rate. It is
// a whole number of the steps in which the frame clock counts, rounded up. These add up without error, so
// that after a second's frames a timer of a second has ticked.
double duration();
void setRate(double framesPerSecond);

// Moves the frame clock on and runs one frame.
void advance(double ms = duration());

// Runs frames until `ms` have passed; the last one may be shorter. How tests and scripts let time pass.
void advanceFor(double ms);

Subscription onEach(Callback<void()> listener);

// Runs once, after the listeners of the frame that is running, or of the next one.
void atEnd(Callback<void()> action);

}  // namespace Frame
