// Reports purchases to a service that tracks installations. Does nothing in debug builds, or if the native
// plug-in is missing.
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
    std::string appstoreID{};    // the game's id in Apple's store; builds for other stores use it, too
};

namespace ZBAppTracker {

void start(const ZBAppTrackerConfig& config);

bool logPurchase(std::string_view product, double price, std::string_view currency);

}  // namespace ZBAppTracker
