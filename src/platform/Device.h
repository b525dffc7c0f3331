#pragma once

#include <string>

#include "platform/Geometry.h"

struct DeviceInfo {
    std::string system;  // phones: "android", "iphone os", "winphone"; desktops: "win", "mac os x", "Linux"
    std::string systemVersion{};
    std::string model;
    std::string processor{};
    Size inches;                // size of the display; 0 if unknown
    std::string densityName{};  // Android's name for the display's pixel density, such as "xhdpi"
    bool isSimulator = false;
    bool isOtherAudioPlaying = false;  // true if another program was playing sound when the game started
};

// The system and the processor are filled in when the program starts. To simulate a phone, tests overwrite
// this variable, and the option --device sets `system`.
inline DeviceInfo deviceInfo;
