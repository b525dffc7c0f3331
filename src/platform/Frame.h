// The heartbeat: everything that moves does so in here, 30 times a second.
//
// A frame runs in this order: due timers, tweens, per-frame listeners in the order in which they registered,
// then what was left for the end of the frame (scene changes, the destruction of removed nodes). Input comes
// before and drawing after it; the application calls `advance` between the two, a test calls it by itself.
#pragma once

#include <functional>

#include "platform/Listeners.h"

namespace Frame {

// ms: a thirtieth of a second, in the whole steps in which the frame clock counts. These add up without
// error, so that after a second a timer of a second has ticked.
inline constexpr double kStep = 1 / 1024.0;
inline constexpr double kDuration = 34133 * kStep;

// Moves the frame clock on by `ms` and runs one frame.
void advance(double ms = kDuration);

// Runs as many frames as fit into `ms`; how tests and scripts let time pass.
void advanceFor(double ms);

Subscription onEach(std::function<void()> listener);

// Runs once, after the listeners of the frame that is running, or of the next one.
void atEnd(std::function<void()> action);

}  // namespace Frame
