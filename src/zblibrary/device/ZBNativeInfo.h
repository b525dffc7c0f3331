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

// Returns the content units per native point. To get native points, divide content units by this scale.
Size contentToNativeScale();
Point convertPointToNative(Point content);

}  // namespace ZBNativeInfo
