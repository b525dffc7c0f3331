// Tells a service that follows installations of purchases, where the phone has its software. A build for
// developers tells nothing.
#pragma once

#include <string>
#include <string_view>

// Provided by a phone as "ZBNAppTracker"; see NativePlugin.h.
class AppTrackerPlugin {
public:
    virtual ~AppTrackerPlugin() = default;
    virtual void init(const std::string& developerKey, const std::string& applicationId) = 0;
    virtual bool logPurchase(std::string_view product, double price, std::string_view currency) = 0;
};

struct ZBAppTrackerConfig {
    std::string developerKey{};  // a secret of the maker's; it never belongs into the sources
    std::string appstoreID{};    // of the game in Apple's store, whatever the store of the build
};

namespace ZBAppTracker {

void start(const ZBAppTrackerConfig& config);

// False when nobody was told.
bool logPurchase(std::string_view product, double price, std::string_view currency);

}  // namespace ZBAppTracker
