// Converts between content units, which the game uses for its layout (Screen.h), and the units that devices
// use for banners.
#pragma once

#include "zblibrary/device/ZBDevices.h"

struct DeviceUnits {
    double contentUnitsPerPoint = 1;  // converts the size of a banner, which is in points of the device
    // Converts the position of a banner to pixels on Android and to points on iPads. Other devices expect
    // content units.
    double positionUnitsPerContentUnit = 1;

    static DeviceUnits of(const Platform& platform);
};
