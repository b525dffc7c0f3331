#pragma once

#include <string>

#include "platform/Geometry.h"

struct DeviceInfo {
    std::string system;  // "android", "iphone os", "winphone", "win", "mac os x"; anything else is a desktop
    std::string systemVersion{};
    std::string model;
    std::string processor{};
    Size inches;                // size of the display; 0 if unknown
    std::string densityName{};  // Android's name for the display's pixel density, such as "xhdpi"
    bool isSimulator = false;
    bool isOtherAudioPlaying = false;  // true if another program was playing sound when the game started
};

// Filled in when the program starts. Scripts and tests change it to simulate a phone.
inline DeviceInfo deviceInfo;
