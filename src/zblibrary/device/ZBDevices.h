// The device flags by which the library picks its store, ads and sounds.
#pragma once

#include "platform/Device.h"

struct Platform {
    bool android = false;  // at most one of these five
    bool ios = false;
    bool win = false;
    bool mac = false;
    bool winphone = false;
    bool iPad = false;
    bool kindle = false;
    bool tablet = false;
    bool simulator = false;
    bool shouldEnableHighP = true;  // the graphics processor has the high precision that shaders may ask for

    static Platform of(const DeviceInfo& device);
};

namespace ZBDevices {

inline Platform platform() { return Platform::of(deviceInfo); }

}  // namespace ZBDevices
