#include "zblibrary/analytics/ZBAnalytics.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>
#include <tuple>
#include <type_traits>
#include <utility>

#include "platform/Checked.h"
#include "platform/Errors.h"
#include "platform/Json.h"
#include "platform/Timer.h"
#include "platform/Web.h"
#include "zblibrary/analytics/ConsoleTracker.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/device/ZBDevices.h"
#include "zblibrary/storage/ZBSettings.h"

namespace ZBAnalytics {

namespace {

constexpr std::string_view kLoggedInstall = "kLoggedInstall";

struct State {
    AnalyticsTracker& tracker;
    EventLogBackend* eventLog = nullptr;
    ServiceTimer installCheck{};
    WebRequest sampleRateRequest{};
    Subscription errorSubscription{};
    std::set<std::string> reportedErrors{};
};

Service<State> state{"ZBAnalytics"};

// Hits that were sent before `start`, for example errors about damaged settings.
std::vector<Callback<void(AnalyticsTracker&)>> earlyHits;

// Calls the tracker. Before `start`, stores a copy of the hit instead.
template <class... Args>
void send(void (AnalyticsTracker::*hit)(Args...), const std::type_identity_t<Args>&... args) {
    constexpr size_t kMaxEarlyHits = 50;
    if (state) return (state->tracker.*hit)(args...);
    if (earlyHits.size() == kMaxEarlyHits) return;
    earlyHits.push_back(
        [hit,
         kept = std::tuple<std::conditional_t<std::is_same_v<Args, std::string_view>, std::string, Args>...>(
             args...)](AnalyticsTracker& tracker) {
            std::apply([&](const auto&... each) { (tracker.*hit)(each...); }, kept);
        });
}

AnalyticsTracker& trackerFor(const ZBAnalyticsConfig& config, ZBStore store) {
    static ConsoleTracker console;
    return config.tracker ? config.tracker(store) : console;
}

std::string_view nameOf(ZBStore store) {
    switch (store) {
        case ZBStore::kGoogle: return "Google";
        case ZBStore::kAmazon: return "Amazon";
        case ZBStore::kMicrosoft: return "Windows Phone";
        default: return "Apple";
    }
}

void reportInstallation(ZBStore store) {
    if (ZBSettings::read(kLoggedInstall, false)) return;
    sendEventHit("ZB-General", "Install", nameOf(store));
    ZBSettings::write(kLoggedInstall, true);
}

void applySampleRate(const std::optional<std::string>& document) {
    if (!document || document->empty())
        return Errors::warn("ZBAnalytics :: Error ::  Download of analytics information failed");
    const auto json = parseJson(*document);
    if (!json || !json->is_object()) return;
    const auto rate = json->find("sampleRate");
    if (rate == json->end())
        setSampleRate(100);
    else if (rate->is_number())
        setSampleRate(std::clamp(rate->get<double>(), 0.0, 100.0));
}

// Sends each error only once, because an error that occurs in every frame would hide all others.
void reportNewError(const std::string& description) {
    if (state->reportedErrors.insert(description).second) sendErrorHit(description);
}

void startTracker(const ZBAnalyticsConfig& config, ZBStore store) {
    const std::string& property = config.propertyId.of(store);
    if (property.empty()) return Errors::warn("ZBAnalytics:: WARNING :: Analytics configuration not found");
    state->tracker.newTracker(property);
    // Report the installation in the next frame, when all other services have started, too.
    state->installCheck = ServiceTimer({.onTick = [store] { reportInstallation(store); }});
    if (!config.url.empty())
        state->sampleRateRequest = WebRequest(
            {.url = config.url, .onResponse = [](auto& document, auto&) { applySampleRate(document); }});
}

void startEventLog(const std::string& key) {
    const Platform platform = ZBDevices::platform();
    if (!platform.ios && !platform.android) return;
    if (key.empty())
        return Errors::warn("ZBAnalytics :: Warning :: No flurry configuration found, loading empty module");
    state->eventLog = NativePlugin<EventLogBackend>::find("Flurry");
    if (state->eventLog) state->eventLog->init(key);
}

}  // namespace

void start(const ZBAnalyticsConfig& config, ZBStore store) {
    state.emplace(State{.tracker = trackerFor(config, store)});
    startTracker(config, store);
    for (const auto& hit : std::exchange(earlyHits, {})) hit(state->tracker);
    state->errorSubscription = Errors::onUnhandled(reportNewError);
    startEventLog(config.flurry.of(store));
}

void stop() { state.reset(); }

void sendEventHit(std::string_view category, std::string_view action, std::string_view label,
                  std::optional<double> value) {
    send(&AnalyticsTracker::sendEventHit, category, action, label, value);
}

void sendMultipleHits(const std::map<std::string, HitsByAction>& hitsByCategory) {
    for (const auto& [category, hits] : hitsByCategory)
        for (const auto& [action, hit] : hits) sendEventHit(category, action, hit.label, hit.value);
}

void sendErrorHit(std::string_view description) { send(&AnalyticsTracker::sendErrorHit, description); }

void sendSocialHit(std::string_view network, std::string_view action, std::string_view target) {
    send(&AnalyticsTracker::sendSocialHit, network, action, target);
    sendEventHit("ZB-Social", network, action);
}

void sendTimingHit(std::string_view category, double value, std::string_view name, std::string_view label) {
    send(&AnalyticsTracker::sendTimingHit, category, value, name, label);
}

void sendPurchaseHit(std::string_view product, double price, std::string_view currency) {
    send(&AnalyticsTracker::sendPurchaseHit, product, price, currency);
}

void setScreenName(std::string_view name) {
    send(&AnalyticsTracker::setScreenName, name);
    sendViewHit();
}

void setGameLevel(int level) { setScreenName(fmt::format("GameLevel-Level{}", level)); }

void setGameLevel(int pack, int level) {
    setScreenName(fmt::format("GameLevel-Pack{}-Level{}", pack, level));
}

void sendViewHit() { send(&AnalyticsTracker::sendViewHit); }

std::vector<double> buildSegments(double step, double maximum) {
    // Rounds 3 * 0.1 to 0.3 instead of 0.30000000000000004.
    const auto rounded = [](double bound) { return std::stod(fmt::format("{:.14g}", bound)); };
    std::vector<double> segments;
    if (!(step > 0)) return segments;
    checked(std::max(0.0, maximum) / step, "ZBAnalytics: the number of segments", 0, 10'000);
    for (int i = 1; rounded(i * step) <= rounded(maximum); ++i) segments.push_back(rounded(i * step));
    return segments;
}

void sendSegmentedValueHit(std::string_view category, std::string_view action,
                           const std::vector<double>& segments, double value) {
    if (segments.empty()) return sendEventHit(category, action, {}, value);
    const auto above = std::ranges::upper_bound(segments, value);
    const std::string label = above == segments.begin() ? fmt::format("<{}", segments.front())
                              : above == segments.end() ? fmt::format(">{}", segments.back())
                                                        : fmt::format("{}~{}", *(above - 1), *above);
    sendEventHit(category, action, label, value);
}

void logEvent(std::string_view name, const EventLogBackend::Parameters& parameters) {
    if (state->eventLog) state->eventLog->logEvent(name, parameters);
}

void setSampleRate(double percent) { send(&AnalyticsTracker::setSampleRate, percent); }
void setDryRun(bool isOn) { send(&AnalyticsTracker::setDryRun, isOn); }
bool isDryRunEnabled() { return state->tracker.isDryRunEnabled(); }
void setAppOptOut(bool isOut) { send(&AnalyticsTracker::setAppOptOut, isOut); }
void setLocalDispatchPeriod(double seconds) { send(&AnalyticsTracker::setLocalDispatchPeriod, seconds); }
void dispatchLocalHits() { send(&AnalyticsTracker::dispatchLocalHits); }

}  // namespace ZBAnalytics
