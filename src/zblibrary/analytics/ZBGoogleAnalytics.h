// A tracker that sends the data to a web analytics service. It uses MeasurementPlugin in builds for
// Microsoft's store, and a native AnalyticsTracker in all others. To use it, set it in the configuration:
//
//     ZBConfig{.analytics = {.tracker = ZBGoogleAnalytics::tracker}}
#pragma once

#include <string>

#include "zblibrary/analytics/AnalyticsTracker.h"
#include "zblibrary/device/ZBStore.h"

// Native plug-in "ZBNMeasurement" for Microsoft's store; see NativePlugin.h. For all other stores, the
// plug-in is an AnalyticsTracker with the name "ZBNGoogleAnalytics".
class MeasurementPlugin {
public:
    struct Setup {
        std::string trackingId;  // the `propertyId` in ZBAnalyticsConfig
        std::string appName;
        std::string appVersion;
        std::string clientId;  // anonymous id of the device
        bool isLive = true;
        bool isDebug = false;
    };
    virtual ~MeasurementPlugin() = default;
    virtual void initialise(const Setup& setup) = 0;
    virtual void enterScreen(std::string_view name) = 0;
    virtual void sendEvent(std::string_view category, std::string_view action, std::string_view label,
                           std::optional<double> value) = 0;
    virtual void sendSocial(std::string_view network, std::string_view target, std::string_view action) = 0;
    virtual void sendTiming(double value, std::string_view category, std::string_view name,
                            std::string_view label) = 0;
    virtual void sendException(std::string_view description, bool isFatal) = 0;
};

namespace ZBGoogleAnalytics {

// Returns the tracker for this store. Without its native plug-in, the tracker does nothing.
AnalyticsTracker& tracker(ZBStore store);

}  // namespace ZBGoogleAnalytics
