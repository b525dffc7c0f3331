// How the device is held and shaken. A desktop has no such sensor; tests and phones tell the readings.
#pragma once

#include "platform/Callback.h"
#include "platform/Geometry.h"
#include "platform/Listeners.h"

namespace Accelerometer {

struct Reading {
    Point gravity;  // the steady part, 1 for the whole weight
    Point instant;  // what a movement adds
};
enum class Orientation { kPortrait, kPortraitUpsideDown, kLandscapeLeft, kLandscapeRight, kOther };

Subscription onReading(Callback<void(const Reading&)> listener);
Subscription onTurn(Callback<void(Orientation)> listener);
Orientation orientation();

void setFrequency(double readingsPerSecond);  // a wish; the sensor does what it can
double frequency();

// The device's side.
void tell(const Reading& reading);
void turn(Orientation orientation);

}  // namespace Accelerometer
