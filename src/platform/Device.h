// What the program runs on, as far as it matters to anybody.
#pragma once

#include <string>

#include "platform/Geometry.h"

struct DeviceInfo {
    std::string system;  // "android", "iphone os", "winphone", "win", "mac os x"; anything else is a desktop
    std::string model;
    Size inches;  // of the display; 0 when the device doesn't say
    bool isSimulator = false;
};

// The platform fills it before anything starts; scripts and tests pretend to be a phone with it.
inline DeviceInfo deviceInfo;
