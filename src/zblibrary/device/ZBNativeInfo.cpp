#include "zblibrary/device/ZBNativeInfo.h"

#include "platform/Screen.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/device/ZBDevices.h"

namespace ZBNativeInfo {

namespace {

// Dots per inch. On Android displays with this density, a native point (see ZBNativeInfo.h) is one pixel.
constexpr double kDefaultDensity = 160;

NativeInfoPlugin* plugin() { return NativePlugin<NativeInfoPlugin>::find("ZBNNativeInfo"); }

}  // namespace

std::string getUserAgent() {
    constexpr auto kAndroid =
        "Mozilla/5.0 (Linux; U; Android 2.2; en-us; Nexus One Build/FRF91) AppleWebKit/533.1 (KHTML, like "
        "Gecko) "
        "Version/4.0 Mobile Safari/533.1";
    constexpr auto kOthers =
        "Mozilla/5.0 (iPhone; U; CPU iPhone OS 4_2 like Mac OS X; en) AppleWebKit/533.17.9 (KHTML, like "
        "Gecko) "
        "Version/5.0.2 Mobile/8F190 Safari/6533.18.5";
    NativeInfoPlugin* const native = plugin();
    if (!native) return kOthers;
    const std::string agent = native->userAgent();
    if (!agent.empty()) return agent;
    return ZBDevices::platform().android ? kAndroid : kOthers;
}

double density() {
    const Screen::Geometry& screen = Screen::geometry();
    return deviceInfo.inches.width > 0 ? screen.visible.width * screen.scale / deviceInfo.inches.width
                                       : kDefaultDensity;
}

Size contentToNativeScale() {
    const Platform device = ZBDevices::platform();
    double scale = 1 / Screen::geometry().scale;
    if (device.tablet) {
        if (device.iPad && scale < 0.3) scale *= 2;
        if (device.android) scale *= density() / kDefaultDensity;
    } else {
        scale = device.android ? scale * density() / kDefaultDensity : 1;
    }
    return {scale, scale};
}

Point convertPointToNative(Point content) {
    if (NativeInfoPlugin* const native = plugin())
        if (const auto converted = native->toNative(content)) return *converted;
    const Size scale = contentToNativeScale();
    const Rect screen = Screen::geometry().visible;
    return {(content.x - screen.x) / scale.width, (content.y - screen.y) / scale.height};
}

}  // namespace ZBNativeInfo
