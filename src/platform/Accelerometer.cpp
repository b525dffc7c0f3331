#include "platform/Accelerometer.h"

namespace Accelerometer {

namespace {

Listeners<const Reading&> readingListeners;
Listeners<Orientation> orientationListeners;
Orientation currentOrientation = Orientation::kOther;
double requestedFrequency = 10;

}  // namespace

Subscription onReading(Callback<void(const Reading&)> listener) {
    return readingListeners.add(std::move(listener));
}
Subscription onOrientationChange(Callback<void(Orientation)> listener) {
    return orientationListeners.add(std::move(listener));
}
Orientation orientation() { return currentOrientation; }

void setFrequency(double readingsPerSecond) { requestedFrequency = readingsPerSecond; }
double frequency() { return requestedFrequency; }

void notifyReading(const Reading& reading) { readingListeners.emit(reading); }

void notifyOrientation(Orientation orientation) {
    currentOrientation = orientation;
    orientationListeners.emit(orientation);
}

}  // namespace Accelerometer
