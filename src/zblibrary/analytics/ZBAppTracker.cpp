#include "zblibrary/analytics/ZBAppTracker.h"

#include "zblibrary/core/DebugBuild.h"
#include "zblibrary/device/NativePlugin.h"

namespace ZBAppTracker {

namespace {

AppTrackerPlugin* plugin() {
    return isDebugBuild ? nullptr : NativePlugin<AppTrackerPlugin>::tryFind("ZBNAppTracker");
}

}  // namespace

void start(const ZBAppTrackerConfig& config) {
    if (auto* const tracker = plugin()) tracker->init(config.developerKey, config.appstoreID);
}

bool logPurchase(std::string_view product, double price, std::string_view currency) {
    auto* const tracker = plugin();
    return tracker && tracker->logPurchase(product, price, currency);
}

}  // namespace ZBAppTracker
