// Reports purchases to a service that tracks installations. Does nothing in debug builds and on devices
// without the plug-in.
#pragma once

#include <string>
#include <string_view>

// Native plug-in "ZBNAppTracker"; see NativePlugin.h.
class AppTrackerPlugin {
public:
    virtual ~AppTrackerPlugin() = default;
    virtual void init(const std::string& developerKey, const std::string& applicationId) = 0;
    virtual bool logPurchase(std::string_view product, double price, std::string_view currency) = 0;
};

struct ZBAppTrackerConfig {
    std::string developerKey{};  // secret; never put it into the source code
    std::string appstoreID{};    // the game's id in Apple's store, also in builds for other stores
};

namespace ZBAppTracker {

void start(const ZBAppTrackerConfig& config);

bool logPurchase(std::string_view product, double price, std::string_view currency);

}  // namespace ZBAppTracker
