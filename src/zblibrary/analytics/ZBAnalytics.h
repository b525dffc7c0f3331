// What players do, told to the maker through a tracker. The usual one has no server to tell: every hit is a
// line on the console.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Callback.h"
#include "zblibrary/analytics/AnalyticsTracker.h"
#include "zblibrary/device/ZBStore.h"

// The log of named events beside the tracker. Provided by a phone as "Flurry"; see NativePlugin.h.
class EventLogBackend {
public:
    using Parameters = std::map<std::string, std::string>;

    virtual ~EventLogBackend() = default;
    virtual void init(std::string_view applicationKey) = 0;
    virtual void logEvent(std::string_view name, const Parameters& parameters) = 0;
};

struct ZBAnalyticsConfig {
    PerStoreString propertyId{};  // the maker's names for what is observed; without any nothing is set up
    PerStoreString flurry{};      // application keys of the event log
    std::string url{};            // of a document that says how many in a hundred players report

    // Left out: the console's. It must outlive the service.
    Callback<AnalyticsTracker&(ZBStore)> tracker{};
};

namespace ZBAnalytics {

// Tells of the installation, once, and from now on of every unhandled error, each the first time that it
// comes. What was sent before waits for the tracker.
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

// Counts as an event as well.
void sendSocialHit(std::string_view network, std::string_view action, std::string_view target = {});

void sendTimingHit(std::string_view category, double value, std::string_view name,
                   std::string_view label = {});
void sendPurchaseHit(std::string_view product, double price, std::string_view currency);

// The screen that the player sees from now on; seeing it is a hit.
void setScreenName(std::string_view name);
void setGameLevel(int level);
void setGameLevel(int pack, int level);
void sendViewHit();

// Bounds from `step` up to `maximum`, for values that matter only roughly; the label of the hit is "10~20".
std::vector<double> buildSegments(double step, double maximum);
void sendSegmentedValueHit(std::string_view category, std::string_view action,
                           const std::vector<double>& segments, double value);

// Into the event log, which only some phones have.
void logEvent(std::string_view name, const EventLogBackend::Parameters& parameters = {});

// See AnalyticsTracker.
void setSampleRate(double percent);
void setDryRun(bool isOn);
bool isDryRunEnabled();
void setAppOptOut(bool isOut);
void setLocalDispatchPeriod(double seconds);
void dispatchLocalHits();

}  // namespace ZBAnalytics
