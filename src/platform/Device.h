// What the program runs on, as far as it matters to anybody.
#pragma once

#include <string>

#include "platform/Geometry.h"

struct DeviceInfo {
    std::string system;  // "android", "iphone os", "winphone", "win", "mac os x"; anything else is a desktop
    std::string systemVersion{};
    std::string model;
    std::string processor{};
    Size inches;                // of the display; 0 when the device doesn't say
    std::string densityName{};  // of the display, as some phones call it
    bool isSimulator = false;
    bool isOtherAudioPlaying = false;  // of another program, when this one started
};

// The platform fills it before anything starts; scripts and tests pretend to be a phone with it.
inline DeviceInfo deviceInfo;
