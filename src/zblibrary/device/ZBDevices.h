// The system and kind of the device, for code that works differently on some devices.
#pragma once

#include "platform/Device.h"

struct Platform {
    bool android = false;  // at most one of android, ios, win, mac and winphone is true
    bool ios = false;
    bool win = false;
    bool mac = false;
    bool winphone = false;
    bool iPad = false;
    bool kindle = false;
    bool tablet = false;
    bool simulator = false;
    bool shouldEnableHighP = true;  // the GPU supports high precision in shaders

    static Platform of(const DeviceInfo& device);
};

namespace ZBDevices {

inline Platform platform() { return Platform::of(deviceInfo); }

}  // namespace ZBDevices
