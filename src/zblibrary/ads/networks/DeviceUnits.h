// Converts between content units and the units that devices use for banners.
#pragma once

#include "zblibrary/device/ZBDevices.h"

struct DeviceUnits {
    double contentUnitsPerPoint = 1;  // converts the size of a banner, which is in points of the device
    double positionUnitsPerContentUnit = 1;  // converts its position to pixels (Android) or points (iPad)

    static DeviceUnits of(const Platform& platform);
};
