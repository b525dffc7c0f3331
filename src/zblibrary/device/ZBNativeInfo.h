// The browser's user agent, the display density, and conversion to the device's own coordinates ("native
// points").
#pragma once

#include <optional>
#include <string>

#include "platform/Geometry.h"

// Phones provide this plug-in under the name "ZBNNativeInfo"; see NativePlugin.h.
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

// Returns the width and height of a native point (the device's own unit) in content units. To convert content
// units to native points, divide by these values.
Size contentToNativeScale();
Point convertPointToNative(Point content);

}  // namespace ZBNativeInfo
