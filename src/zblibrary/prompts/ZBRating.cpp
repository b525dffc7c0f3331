#include "zblibrary/prompts/ZBRating.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <map>
#include <utility>

#include "platform/Application.h"
#include "platform/Clock.h"
#include "platform/Stage.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/device/ZBBuildSettingsInfo.h"
#include "zblibrary/prompts/ZBContentFeedback.h"
#include "zblibrary/prompts/ZBInteractionManager.h"
#include "zblibrary/prompts/ZBRate.h"
#include "zblibrary/screens/ZBContentStack.h"
#include "zblibrary/storage/ZBSettings.h"

namespace ZBRating {

namespace {

// Names of the setting and of its fields. The setting also contains a field for each logged event.
constexpr auto kStatus = "kZBRatingStatus";
constexpr auto kRated = "kApplicationRated";
constexpr auto kCanceled = "kRatingCanceled";
constexpr auto kVersion = "kRatingVersion";
constexpr auto kEventDays = "kEventDays";
constexpr auto kEventUses = "kEventUses";

struct Status {
    bool isRated = false;
    bool isCanceled = false;
    double version = 0;   // build in which the player answered or `reset` was called; 0: not yet
    double askAfter = 0;  // wall time after which the player is asked; 0: `daysToPrompt` isn't set
    double uses = 0;
    std::map<std::string, Json, std::less<>> events{};  // number of `logEvent` calls, or the last value
};

// Converts numbers, flags and texts, because `kVersion` may be stored as text. Returns 0 for other values.
double numberIn(const Json& value) {
    if (value.is_string()) return std::atof(value.get_ref<const std::string&>().c_str());
    return value.is_boolean() ? value.get<bool>() : value.is_number() ? value.get<double>() : 0;
}

Status statusFrom(const Json& stored) {
    Status status;
    for (const auto& [name, value] : stored.items()) {
        const double number = numberIn(value);
        if (name == kRated)
            status.isRated = number != 0;
        else if (name == kCanceled)
            status.isCanceled = number != 0;
        else if (name == kVersion)
            status.version = number;
        else if (name == kEventDays)
            status.askAfter = number;
        else if (name == kEventUses)
            status.uses = number;
        else
            status.events.emplace(name, value);
    }
    return status;
}

Json toJson(const Status& status) {
    Json stored(status.events);
    stored[kRated] = status.isRated;
    stored[kCanceled] = status.isCanceled;
    stored[kEventUses] = status.uses;
    if (status.version != 0) stored[kVersion] = status.version;
    if (status.askAfter != 0) stored[kEventDays] = status.askAfter;
    return stored;
}

struct State {
    ZBRatingConfig config;
    int build = ZBBuildSettingsInfo::read().versionCode;
    Status status{};
    std::array<Subscription, 7> subscriptions{};
    WeakRef<ZBContentStack> stack{};
};

Service<State> state{"ZBRating"};

void save(Saving saving) { ZBSettings::write(kStatus, toJson(state->status), saving); }

void countUse() {
    ++state->status.uses;
    save(Saving::kLater);
}

// Also saves the build, because players who have answered are asked again in the next build.
void saveAnswer(bool Status::*answer) {
    state->status.*answer = true;
    state->status.version = state->build;
    save(Saving::kNow);
}

void setRated() { saveAnswer(&Status::isRated); }

std::optional<std::string> reasonToAsk() {
    const auto& [config, build, status, subscriptions, stack] = *state;
    if (status.isRated || status.isCanceled) return {};
    if (status.askAfter != 0 && status.askAfter <= Clock::wallTime()) return kEventDays;
    if (config.usesToPrompt && status.uses == *config.usesToPrompt) return kEventUses;
    for (const auto& [name, values] : config.customEvents)
        if (const auto event = status.events.find(name);
            event != status.events.end() && std::ranges::find(values, event->second) != values.end())
            return name;
    return {};
}

void showFeedback() {
    if (!state->stack) {
        state->stack = Stage::top().add<ZBContentStack>();
        state->stack->start();
    }
    if (state->stack->isEmpty()) state->stack->pushContentAndStart<ZBContentFeedback>({});
}

}  // namespace

void start(ZBRatingConfig config) {
    state.emplace(State{.config = std::move(config)});
    if (const Json* const saved = ZBSettings::find(kStatus); saved && saved->is_object())
        state->status = statusFrom(*saved);
    if (state->status.askAfter == 0) resetDaysEvent();
    // In a new build, also ask players who have already answered. Players who haven't answered keep their
    // counts of uses and events.
    const bool hasAnswered = state->status.isRated || state->status.isCanceled;
    if (hasAnswered && state->status.version != 0 && state->status.version < state->build) reset();
    const auto listen = [](const char* event, void (*answer)()) {
        return ZBInteractionManager::listen(event, [answer](const Json&) { answer(); });
    };
    state->subscriptions = {Application::on(Application::Event::kStart, countUse),
                            Application::on(Application::Event::kResume, countUse),
                            listen("acceptedRating", setRated),
                            listen("refusedRating", cancelRate),
                            listen("acceptedMail", cancelRate),
                            listen("refusedMail", cancelRate),
                            listen("refusedFeedback", cancelRate)};
}

void stop() {
    if (state && state->stack) {
        state->stack->stop();
        state->stack->remove();
    }
    state.reset();
}

const ZBRatingConfig& config() { return state->config; }

std::optional<std::string> logEvent(std::string_view name, std::optional<Json> value) {
    Json& stored = state->status.events[std::string(name)];
    stored = value ? *std::move(value) : Json(numberIn(stored) + 1);
    save(Saving::kLater);
    return checkConditionsAndDisplay();
}

std::optional<std::string> checkConditionsAndDisplay() {
    auto reason = reasonToAsk();
    if (!reason) return reason;
    showFeedback();
    resetDaysEvent();
    return reason;
}

void rate() {
    if (ZBRate::rate(state->config)) setRated();
}
bool didRate() { return state->status.isRated; }
void cancelRate() { saveAnswer(&Status::isCanceled); }

void reset() {
    auto& status = state->status;
    for (const auto& [name, values] : state->config.customEvents) status.events.erase(name);
    status = {.version = static_cast<double>(state->build), .events = std::move(status.events)};
    resetDaysEvent();
}

void resetEvent(std::string_view name) {
    state->status.events.erase(std::string(name));
    save(Saving::kLater);
}

void resetDaysEvent() {
    constexpr double kDay = 24 * 60 * 60;
    const auto& days = state->config.daysToPrompt;
    state->status.askAfter = days ? Clock::wallTime() + *days * kDay : 0;
    save(Saving::kLater);
}

}  // namespace ZBRating
