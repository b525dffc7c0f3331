// Returns the browser's user agent and the display density, and converts positions to the device's own
// coordinates ("native points").
#pragma once

#include <optional>
#include <string>

#include "platform/Geometry.h"

// Native plug-in "ZBNNativeInfo"; see NativePlugin.h.
class NativeInfoPlugin {
public:
    virtual ~NativeInfoPlugin() = default;
    virtual std::string userAgent() { return {}; }
    virtual std::optional<Point> toNative(Point) { return {}; }
};

namespace ZBNativeInfo {

std::string getUserAgent();

// Returns the dots per inch of the display, or 160 if its size is unknown.
double density();

// Returns the content units per native point. To get native points, divide content units by this scale.
Size contentToNativeScale();
Point convertPointToNative(Point content);

}  // namespace ZBNativeInfo
