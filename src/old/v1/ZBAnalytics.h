// Older analytics, which only pass events to `Config::logEvent`. Use zblibrary/analytics/ZBAnalytics.h
// instead. This version joins all values of an event to one name, such as "ZB-General-Rating-Ok-3".
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "platform/Callback.h"
#include "zblibrary/device/ZBStore.h"

namespace old::v1::ZBAnalytics {

using EventParams = std::map<std::string, std::string>;

struct Config {
    std::map<ZBStore, std::string> keys;  // `init` receives the key for the current store
    Callback<void(const std::string& key)> init;
    Callback<void(const std::string& event, const EventParams& params)> logEvent;
};

// Until `stop` is called, each unhandled error is logged once as an event. Debug builds print events instead
// of passing them to `logEvent`.
void start(Config config, ZBStore store);
void stop();

void sendEventHit(std::string_view category, std::string_view action, std::string_view label = {},
                  std::optional<double> value = {});
void sendSocialHit(std::string_view network, std::string_view action, std::string_view target = {});

}  // namespace old::v1::ZBAnalytics
