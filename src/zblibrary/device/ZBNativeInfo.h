// The device's browser, and where a place of the content lies in the device's own points.
#pragma once

#include <optional>
#include <string>

#include "platform/Geometry.h"

// Provided by a phone as "ZBNNativeInfo"; see NativePlugin.h.
class NativeInfoPlugin {
public:
    virtual ~NativeInfoPlugin() = default;
    virtual std::string userAgent() { return {}; }
    virtual std::optional<Point> toNative(Point) { return {}; }
};

namespace ZBNativeInfo {

std::string getUserAgent();

// Of the display, in dots an inch; a phone's usual one when the device doesn't say how large it is.
double density();

// Content units in one of the device's points, for each direction.
Size contentToNativeScale();
Point convertPointToNative(Point content);

}  // namespace ZBNativeInfo
