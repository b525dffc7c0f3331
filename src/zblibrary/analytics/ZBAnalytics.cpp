#include "zblibrary/analytics/ZBAnalytics.h"

#include <fmt/format.h>

#include <algorithm>

#include "platform/Errors.h"
#include "platform/Journal.h"
#include "platform/Json.h"
#include "platform/Timer.h"
#include "platform/Web.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/stores/ZBSettings.h"

namespace ZBAnalytics {

namespace {

constexpr std::string_view kLoggedInstall = "kLoggedInstall";

struct State {
    Timer installCheck{};
    WebRequest sampling{};
    Subscription errors{};
};

Service<State> state{"ZBAnalytics"};

template <class... Values>
void note(std::string_view what, const Values&... values) {
    std::string line = fmt::format("ZBAnalytics :: debug :: {}", what);
    ((line += fmt::format("\t{}", values)), ...);
    Journal::note(line);
}

std::string_view nameOf(ZBStore store) {
    switch (store) {
        case ZBStore::kGoogle: return "Google";
        case ZBStore::kAmazon: return "Amazon";
        case ZBStore::kMicrosoft: return "Windows Phone";
        default: return "Apple";
    }
}

void tellOfInstallation(ZBStore store) {
    if (ZBSettings::read(kLoggedInstall, false)) return;
    sendEventHit("ZB-General", "Install", nameOf(store));
    ZBSettings::write(kLoggedInstall, true);
}

void setSampleRate(const std::optional<std::string>& document) {
    if (!document || document->empty())
        return Errors::warn("ZBAnalytics :: Error ::  Download of analytics information failed");
    const auto json = parseJson(*document);
    if (!json || !json->is_object()) return;
    const auto rate = json->find("sampleRate");
    if (rate == json->end())
        note("Setting sample rate to ", 100);
    else if (rate->is_number())
        note("Setting sample rate to ", std::clamp(rate->get<double>(), 0.0, 100.0));
}

}  // namespace

void start(const ZBAnalyticsConfig& config, ZBStore store) {
    state.emplace();
    state->errors = Errors::onUnhandled(sendErrorHit);
    if (config.propertyId.empty())
        return Errors::warn("ZBAnalytics:: WARNING :: Analytics configuration not found");
    note("Creating new tracker with id: ", config.propertyId);
    // After everything else has started.
    state->installCheck = Timer({.onTick = [store] { tellOfInstallation(store); }});
    if (!config.url.empty())
        state->sampling = WebRequest(
            {.url = config.url, .onAnswer = [](auto& document, auto&) { setSampleRate(document); }});
}

void stop() { state.reset(); }

void sendEventHit(std::string_view category, std::string_view action, std::string_view label,
                  std::optional<double> value) {
    note("Sending event hit ", category, action, label, value ? fmt::to_string(*value) : "");
}

void sendMultipleHits(const std::map<std::string, HitsByAction>& hitsByCategory) {
    for (const auto& [category, hits] : hitsByCategory)
        for (const auto& [action, hit] : hits) sendEventHit(category, action, hit.label, hit.value);
}

void sendErrorHit(std::string_view description) { note("Sending error hit ", description); }

void sendSocialHit(std::string_view network, std::string_view action, std::string_view target) {
    note("Sending social hit ", network, action, target);
    sendEventHit("ZB-Social", network, action);
}

void setScreenName(std::string_view name) {
    note("Setting screen name: ", name);
    note("Sending view hit");
}

void setGameLevel(int level) { setScreenName(fmt::format("GameLevel-Level{}", level)); }

void setGameLevel(int pack, int level) {
    setScreenName(fmt::format("GameLevel-Pack{}-Level{}", pack, level));
}

std::vector<double> buildSegments(double step, double maximum) {
    std::vector<double> segments;
    if (step > 0)
        for (double bound = step; bound <= maximum; bound += step) segments.push_back(bound);
    return segments;
}

void sendSegmentedValueHit(std::string_view category, std::string_view action,
                           const std::vector<double>& segments, double value) {
    if (segments.empty()) return sendEventHit(category, action, {}, value);
    const auto above = std::upper_bound(segments.begin(), segments.end(), value);
    const std::string label = above == segments.begin() ? fmt::format("<{}", segments.front())
                              : above == segments.end() ? fmt::format(">{}", segments.back())
                                                        : fmt::format("{}~{}", *(above - 1), *above);
    sendEventHit(category, action, label, value);
}

}  // namespace ZBAnalytics
