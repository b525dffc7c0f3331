#include "zblibrary/ads/networks/DeviceUnits.h"

#include <cmath>

#include "platform/Device.h"
#include "platform/Screen.h"

DeviceUnits DeviceUnits::of(const Platform& platform) {
    const Screen::Geometry& screen = Screen::geometry();
    const double pixel = 1 / screen.scale;  // size in content units
    const double inches = std::hypot(deviceInfo.inches.width, deviceInfo.inches.height);
    constexpr double kPointsPerInch = 160;  // on Android
    const double density = inches > 0 ? std::hypot(screen.visible.width, screen.visible.height) *
                                            screen.scale / inches / kPointsPerInch
                                      : 1;
    // iPads whose pixels are smaller than 0.3 content units have two pixels per point.
    const double pixelsPerPoint = platform.android ? density : platform.iPad && pixel < 0.3 ? 2 : 1;

    DeviceUnits units;
    if (platform.android || platform.iPad) units.contentUnitsPerPoint = pixel * pixelsPerPoint;
    if (platform.android) units.positionUnitsPerContentUnit = 1 / pixel;
    if (platform.iPad) units.positionUnitsPerContentUnit = 1 / pixel / pixelsPerPoint;
    return units;
}
