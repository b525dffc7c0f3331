#include "old/v1/ZBAnalytics.h"

#include <fmt/core.h>

#include <set>
#include <utility>

#include "platform/Errors.h"
#include "platform/Listeners.h"
#include "zblibrary/core/DebugBuild.h"
#include "zblibrary/core/Service.h"

namespace old::v1::ZBAnalytics {

namespace {

struct State {
    Config config;
    std::set<std::string> reportedErrors;
    Subscription errorSubscription;
};
Service<State> state{"old::v1::ZBAnalytics"};

// If `logEvent` throws an exception, logs "analyticsError" instead, and ignores an exception of that call.
void log(const std::string& event, const EventParams& params = {}) {
    if (isDebugBuild) {
        fmt::print("{}\n", event);
        for (const auto& [name, value] : params) fmt::print("    {}: {}\n", name, value);
        return;
    }
    try {
        state->config.logEvent.callOrThrow(event, params);
    } catch (...) {
        try {
            state->config.logEvent.callOrThrow("analyticsError", {{"event", event}});
        } catch (...) {
        }
    }
}

}  // namespace

void start(Config config, ZBStore store) {
    Errors::warn("Using old analytics !!!");
    state.emplace().config = std::move(config);
    const auto key = state->config.keys.find(store);
    state->config.init(key == state->config.keys.end() ? "" : key->second);
    state->errorSubscription = Errors::onUnhandled([](const std::string& error) {
        if (state->reportedErrors.insert(error).second) log("orvaneError", {{"error", error}});
    });
}
void stop() { state.reset(); }

void sendEventHit(std::string_view category, std::string_view action, std::string_view label,
                  std::optional<double> value) {
    std::string event = fmt::format("{}-{}", category, action);
    if (!label.empty()) event.append("-").append(label);
    if (value) event += fmt::format("-{}", *value);
    log(event);
}

void sendSocialHit(std::string_view network, std::string_view action, std::string_view target) {
    sendEventHit(network, action, target);
}

}  // namespace old::v1::ZBAnalytics
