#include "platform/Accelerometer.h"

namespace Accelerometer {

namespace {

Listeners<const Reading&> readings;
Listeners<Orientation> turns;
Orientation held = Orientation::kOther;
double wished = 10;

}  // namespace

Subscription onReading(Callback<void(const Reading&)> listener) { return readings.add(std::move(listener)); }
Subscription onOrientationChange(Callback<void(Orientation)> listener) {
    return turns.add(std::move(listener));
}
Orientation orientation() { return held; }

void setFrequency(double readingsPerSecond) { wished = readingsPerSecond; }
double frequency() { return wished; }

void notifyReading(const Reading& reading) { readings.emit(reading); }

void notifyOrientation(Orientation orientation) {
    held = orientation;
    turns.emit(orientation);
}

}  // namespace Accelerometer
