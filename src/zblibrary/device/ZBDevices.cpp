#include "zblibrary/device/ZBDevices.h"

#include <cmath>

Platform Platform::of(const DeviceInfo& device) {
    constexpr double kSmallestTablet = 7;  // inches, corner to corner
    Platform platform{
        .android = device.system == "android",
        .ios = device.system == "iphone os",
        .win = device.system == "win",
        .mac = device.system == "mac os x",
        .winphone = device.system == "winphone",
        .iPad = device.model == "iPad" || device.model == "iPad Simulator",
        .simulator = device.isSimulator,
    };
    platform.tablet = platform.android
                          ? std::hypot(device.inches.width, device.inches.height) >= kSmallestTablet
                          : platform.iPad;
    return platform;
}
