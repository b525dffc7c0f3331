#include "zblibrary/device/ZBDevices.h"

#include <charconv>
#include <cmath>
#include <string_view>

namespace {

// Returns whether shaders can use high precision. Android devices can't, and neither can iPhones and iPods
// before generation 5, such as "iPhone4,1".
bool hasHighPrecision(const DeviceInfo& device) {
    for (const std::string_view family : {"iPhone", "iPod"})
        for (size_t position = 0;
             (position = device.processor.find(family, position)) != std::string::npos;) {
            position += family.size();
            unsigned generation = 0;
            const char* const text = device.processor.data();
            const auto parsed = std::from_chars(text + position, text + device.processor.size(), generation);
            if (parsed.ec == std::errc()) return generation > 4;
        }
    return device.system != "android";
}

}  // namespace

Platform Platform::of(const DeviceInfo& device) {
    constexpr double kMinTabletDiagonal = 7;  // inches
    Platform platform{
        .android = device.system == "android",
        .ios = device.system == "iphone os",
        .win = device.system == "win",
        .mac = device.system == "mac os x",
        .winphone = device.system == "winphone",
        .iPad = device.model == "iPad" || device.model == "iPad Simulator",
        .kindle = device.model.starts_with("KF") || device.model == "Kindle Fire",
        .simulator = device.isSimulator,
        .shouldEnableHighP = hasHighPrecision(device),
    };
    platform.tablet = platform.android
                          ? std::hypot(device.inches.width, device.inches.height) >= kMinTabletDiagonal
                          : platform.iPad;
    return platform;
}
