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

// Content units in one of the device's points, for each direction.
Size contentToNativeScale();
Point convertPointToNative(Point content);

}  // namespace ZBNativeInfo
