// What players do, told to the maker. This build has no server to tell: every hit is a note in the journal.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "zblibrary/device/ZBStore.h"

struct ZBAnalyticsConfig {
    std::string propertyId;  // the maker's name for what is observed; without one nothing is set up
    std::string url;         // of a document that says how many in a hundred players report; may be left out
};

namespace ZBAnalytics {

// Tells of the installation, once, and from now on of every unhandled error.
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

// The screen that the player sees from now on.
void setScreenName(std::string_view name);
void setGameLevel(int level);
void setGameLevel(int pack, int level);

// Bounds from `step` up to `maximum`, for values that matter only roughly; the label of the hit is "10~20".
std::vector<double> buildSegments(double step, double maximum);
void sendSegmentedValueHit(std::string_view category, std::string_view action,
                           const std::vector<double>& segments, double value);

}  // namespace ZBAnalytics
