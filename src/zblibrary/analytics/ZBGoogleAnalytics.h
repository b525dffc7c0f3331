// The tracker that reports to a web-analytics property: the phone's own software under most stores, and a
// measurement package under Microsoft's. In use where the game asks for it:
//
//     ZBConfig{.analytics = {.tracker = ZBGoogleAnalytics::tracker}}
#pragma once

#include <string>

#include "zblibrary/analytics/AnalyticsTracker.h"
#include "zblibrary/device/ZBStore.h"

// Provided by a phone as "ZBNMeasurement"; see NativePlugin.h. All other stores have an AnalyticsTracker as
// "ZBNGoogleAnalytics".
class MeasurementPlugin {
public:
    struct Setup {
        std::string trackingId;  // while testing, too
        std::string appName;
        std::string appVersion;
        std::string clientId;  // the device's anonymous name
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

// One that does nothing where the phone's software is missing.
AnalyticsTracker& tracker(ZBStore store);

}  // namespace ZBGoogleAnalytics
