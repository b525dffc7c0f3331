// Runs everything that changes over time, frame by frame.
//
// The order in a frame: due timers, tweens, `onEach` listeners in order of registration, `atEnd` actions
// (scene changes, destruction of removed nodes). The application handles input before `advance` and draws
// after it. Most tests only call `advance`.
#pragma once

#include "platform/Callback.h"
#include "platform/Listeners.h"

namespace Frame {

// Returns the length of a frame in ms, by default 1000 / 30. The length is slightly rounded up, so that a
// timer of one second ticks after exactly 30 frames, not after 31.
double duration();
void setRate(double framesPerSecond);

// Moves the frame clock forward by `ms` and runs one frame. Doesn't wait.
void advance(double ms = duration());

// Runs frames until `ms` have passed; the last frame may be shorter. For tests.
void advanceFor(double ms);

Subscription onEach(Callback<void()> listener);

// Runs `action` once, at the end of the current frame. If no frame is running, this is the end of the next
// frame.
void atEnd(Callback<void()> action);

}  // namespace Frame
