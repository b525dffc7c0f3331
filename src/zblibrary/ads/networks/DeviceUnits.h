// How the units in which phones measure banners lie in the content.
#pragma once

#include "zblibrary/device/ZBDevices.h"

struct DeviceUnits {
    double contentUnitsPerPoint = 1;         // content units in a point of a banner's size
    double positionUnitsPerContentUnit = 1;  // of the device's units of position in a content unit

    static DeviceUnits of(const Platform& platform);
};
