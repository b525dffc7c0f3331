// Unlike today's statistics there is only an event log: an event's name joins all that is told of it with
// "-".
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
    std::map<ZBStore, std::string> keys;  // of the event log, for each store
    Callback<void(const std::string& key)> init;
    Callback<void(const std::string& event, const EventParams& params)> logEvent;
};

// Logs every unhandled error, too, once. In a debug build events are only printed.
void start(Config config, ZBStore store);
void stop();

void sendEventHit(std::string_view category, std::string_view action, std::string_view label = {},
                  std::optional<double> value = {});
void sendSocialHit(std::string_view network, std::string_view action, std::string_view target = {});

}  // namespace old::v1::ZBAnalytics
