// Converts between content units and the units that devices use for banners.
#pragma once

#include "zblibrary/device/ZBDevices.h"

struct DeviceUnits {
    double contentUnitsPerPoint = 1;         // for the size of a banner
    double positionUnitsPerContentUnit = 1;  // for the position of a banner

    static DeviceUnits of(const Platform& platform);
};
