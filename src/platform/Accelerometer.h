// The accelerometer: tilt, movement and orientation of the device. Desktops have none.
#pragma once

#include "platform/Callback.h"
#include "platform/Geometry.h"
#include "platform/Listeners.h"

namespace Accelerometer {

struct Reading {
    Point gravity;  // acceleration due to gravity, in g
    Point instant;  // acceleration by movements of the device, without gravity, in g
};
enum class Orientation { kPortrait, kPortraitUpsideDown, kLandscapeLeft, kLandscapeRight, kOther };

Subscription onReading(Callback<void(const Reading&)> listener);
Subscription onOrientationChange(Callback<void(Orientation)> listener);
Orientation orientation();

void setFrequency(double readingsPerSecond);  // only a request; the sensor may use another frequency
double frequency();

// On a phone, the native app that contains the game calls these functions. Tests call them to simulate a
// sensor.
void notifyReading(const Reading& reading);
void notifyOrientation(Orientation orientation);

}  // namespace Accelerometer
