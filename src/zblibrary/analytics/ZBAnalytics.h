// Sends usage data to an analytics service. By default, only prints the data on the console.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Callback.h"
#include "zblibrary/analytics/AnalyticsTracker.h"
#include "zblibrary/device/ZBStore.h"

// A separate analytics service, used only by `logEvent`. Native plug-in "Flurry"; see NativePlugin.h.
class EventLogBackend {
public:
    using Parameters = std::map<std::string, std::string>;

    virtual ~EventLogBackend() = default;
    virtual void init(std::string_view applicationKey) = 0;
    virtual void logEvent(std::string_view name, const Parameters& parameters) = 0;
};

struct ZBAnalyticsConfig {
    PerStoreString propertyId{};  // the game's ids for the tracker; without an id, the tracker isn't set up
    PerStoreString flurry{};      // application keys for EventLogBackend
    std::string url{};            // URL of a JSON document with the sample rate; see `setSampleRate`

    // Returns the tracker for a store. It must exist until `stop` is called. Default: ConsoleTracker.
    Callback<AnalyticsTracker&(ZBStore)> tracker{};
};

namespace ZBAnalytics {

// Hits (single reports, such as events) can already be sent before this call: they are stored in memory until
// then. After this call, unhandled errors are sent automatically, each only once.
void start(const ZBAnalyticsConfig& config, ZBStore store);
void stop();

void sendEventHit(std::string_view category, std::string_view action, std::string_view label = {},
                  std::optional<double> value = {});

struct Hit {
    std::string label;
    std::optional<double> value;
};
using HitsByAction = std::map<std::string, Hit>;
void sendMultipleHits(const std::map<std::string, HitsByAction>& hitsByCategory);

void sendErrorHit(std::string_view description);

// Sends a social hit and an event hit for an action on a social network, such as a post.
void sendSocialHit(std::string_view network, std::string_view action, std::string_view target = {});

void sendTimingHit(std::string_view category, double value, std::string_view name,
                   std::string_view label = {});
void sendPurchaseHit(std::string_view product, double price, std::string_view currency);

// `setScreenName` and `setGameLevel` set the current screen and also send a view hit.
void setScreenName(std::string_view name);
void setGameLevel(int level);
void setGameLevel(int pack, int level);
void sendViewHit();

// Returns the limits of ranges for `sendSegmentedValueHit`: buildSegments(10, 30) returns 10, 20 and 30.
std::vector<double> buildSegments(double step, double maximum);
// Sends an event whose label is the range of the value, such as "10~20".
void sendSegmentedValueHit(std::string_view category, std::string_view action,
                           const std::vector<double>& segments, double value);

// Sends an event to EventLogBackend, if this plug-in exists and `ZBAnalyticsConfig::flurry` is set.
void logEvent(std::string_view name, const EventLogBackend::Parameters& parameters = {});

// See AnalyticsTracker.
void setSampleRate(double percent);
void setDryRun(bool isOn);
bool isDryRunEnabled();
void setAppOptOut(bool isOut);
void setLocalDispatchPeriod(double seconds);
void dispatchLocalHits();

}  // namespace ZBAnalytics
