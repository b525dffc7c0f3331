#include "zblibrary/prompts/ZBRating.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <functional>
#include <utility>

#include "platform/Application.h"
#include "platform/Clock.h"
#include "platform/Device.h"
#include "platform/Dialog.h"
#include "platform/Stage.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/device/ZBBuildSettingsInfo.h"
#include "zblibrary/device/ZBMail.h"
#include "zblibrary/life/ZBContentStack.h"
#include "zblibrary/prompts/ZBContentFeedback.h"
#include "zblibrary/prompts/ZBInteractionManager.h"
#include "zblibrary/stores/ZBSettings.h"

namespace ZBRating {

namespace {

// The setting with the table below, and its fields. The counts of the game's own events stand beside them.
constexpr std::string_view kStatus = "kZBRatingStatus";
constexpr auto kRated = "kApplicationRated";
constexpr auto kCanceled = "kRatingCanceled";
constexpr auto kVersion = "kRatingVersion";  // of the build that the player gave his answer to
constexpr auto kEventDays = "kEventDays";    // seconds; not before this time
constexpr auto kEventUses = "kEventUses";

struct State {
    ZBRatingConfig config;
    ZBBuildSettingsInfo build = ZBBuildSettingsInfo::read();
    std::map<std::string, double, std::less<>> status{};
    Subscription started{}, resumed{};
    Ref<ZBContentStack> stack{};
};

Service<State> state{"ZBRating"};

double statusOf(std::string_view field) {
    const auto found = state->status.find(field);
    return found == state->status.end() ? 0 : found->second;
}

void save(Saving saving) { ZBSettings::write(kStatus, state->status, saving); }

void count(std::string_view event) {
    ++state->status[std::string(event)];
    save(Saving::kLater);
}

void startCountingDays() {
    constexpr double kDay = 24 * 60 * 60;
    if (state->config.daysToPrompt)
        state->status[kEventDays] = Clock::wallTime() + *state->config.daysToPrompt * kDay;
}

// After his last word on this build.
void close(const char* answer) {
    state->status[answer] = 1;
    state->status[kVersion] = state->build.versionCode;
    save(Saving::kNow);
}

bool isTimeToAsk() {
    const ZBRatingConfig& config = state->config;
    if (statusOf(kRated) != 0 || statusOf(kCanceled) != 0) return false;
    if (config.daysToPrompt && statusOf(kEventDays) <= Clock::wallTime()) return true;
    if (config.usesToPrompt && statusOf(kEventUses) == *config.usesToPrompt) return true;
    return std::any_of(config.customEvents.begin(), config.customEvents.end(), [](const auto& event) {
        const auto& [name, counts] = event;
        return std::find(counts.begin(), counts.end(), statusOf(name)) != counts.end();
    });
}

// "No" for ever, "not now" and "yes", in this order. `accept` answers whether it could be done.
struct Question {
    std::string title;
    std::string message;
    std::array<std::string, 3> buttons;  // the first may be empty
    std::string hit;
    std::function<bool()> accept;
    const char* accepted;  // the field that this sets

    // What is told of it.
    const char* displayedEvent;
    const char* acceptedEvent;
    const char* refusedEvent;
};

void ask(const Question& question) {
    ZBInteractionManager::notify(question.displayedEvent, Clock::wallTime());
    std::vector<std::string> buttons(question.buttons.begin(), question.buttons.end());
    const int later = question.buttons[0].empty() ? 1 : 2;
    if (later == 1) buttons.erase(buttons.begin());
    Dialog::show({.title = question.title,
                  .message = question.message,
                  .buttons = std::move(buttons),
                  .refusal = 1,
                  .onClose = [question, later](int button) {
                      const bool isAccepted = button > later;
                      const bool isRefused = button > 0 && button < later;
                      if (isAccepted && question.accept()) {
                          close(question.accepted);
                          ZBInteractionManager::notify(question.acceptedEvent, true);
                      } else if (isRefused) {
                          close(kCanceled);
                          ZBInteractionManager::notify(question.refusedEvent, true);
                      }
                      ZBAnalytics::sendEventHit("ZB-General", question.hit,
                                                isAccepted  ? "Ok"
                                                : isRefused ? "Never"
                                                            : "Later");
                  }});
}

void sayUnavailable(const char* title, const char* message) {
    Dialog::show({.title = title, .message = message, .buttons = {"Close"}});
}

bool rate() {
    const bool isOpen = Dialog::openAddress(state->config.storePage);
    if (!isOpen) sayUnavailable("Rate Alert", "Rate is unavailable at the moment.");
    return isOpen;
}

void askToRate() {
    const ZBRatingConfig& config = state->config;
    if (config.storePage.empty()) return sayUnavailable("Rate Alert", "Rate is unavailable at the moment.");
    ask({.title = config.title,
         .message = config.message,
         .buttons = {config.rateCancelButton, config.rateLaterButton, config.rateButton},
         .hit = "Rating",
         .accept = rate,
         .accepted = kRated,
         .displayedEvent = "displayedRateDialogue",
         .acceptedEvent = "acceptedRating",
         .refusedEvent = "refusedRating"});
}

Mail feedbackMail() {
    const ZBBuildSettingsInfo& build = state->build;
    const auto known = [](const std::string& value) { return value.empty() ? "-" : value; };
    return {.to = state->config.mailTo,
            .subject = build.appName + " - Feedback Mail",
            .body = fmt::format("Write below your comments, critics and suggestions about this app. "
                                "Your feedback is very important to us!\n\n\n\n\n"
                                "System Info\n\n"
                                "App name: {}\nApp Version: {}\nDevice Model: {}\nPlatform Name: {}\n",
                                known(build.appName), known(build.version), known(deviceInfo.model),
                                known(deviceInfo.system))};
}

bool write() {
    const bool isOpen = ZBMail::compose(feedbackMail());
    if (!isOpen) sayUnavailable("Mail Alert", "Mail is unavailable at the moment.");
    return isOpen;
}

void askForMail() {
    ask({.title = "Help us Improve!",
         .message = "Would you help us improve by sending some feedback?",
         .buttons = {"No, thanks.", "Not now.", "Sure!"},
         .hit = "Mail " + feedbackMail().subject,
         .accept = write,
         .accepted = kCanceled,
         .displayedEvent = "displayedMailDialogue",
         .acceptedEvent = "acceptedMail",
         .refusedEvent = "refusedMail"});
}

void askForStars() {
    if (!state->stack) {
        state->stack = Stage::top().add<ZBContentStack>();
        state->stack->start();
    }
    if (!state->stack->isEmpty()) return;  // asked already
    state->stack->pushContentAndStart<ZBContentFeedback>({.stars = {{"\"Awful.\"", askForMail},
                                                                    {"\"Bad.\"", askForMail},
                                                                    {"\"Good.\"", askForMail},
                                                                    {"\"Great!\"", askToRate},
                                                                    {"\"Awesome!\"", askToRate}}});
}

}  // namespace

void start(ZBRatingConfig config) {
    state.emplace(State{.config = std::move(config)});
    state->status = ZBSettings::read(kStatus, state->status);
    // A new build is a new chance. Whoever never answered goes on counting.
    if (statusOf(kVersion) != 0 && statusOf(kVersion) < state->build.versionCode) {
        state->status = {{kVersion, state->build.versionCode}};
        save(Saving::kLater);
    }
    if (statusOf(kEventDays) == 0) startCountingDays();
    state->started = Application::on(Application::Event::kStart, [] { count(kEventUses); });
    state->resumed = Application::on(Application::Event::kResume, [] { count(kEventUses); });
}

void stop() {
    if (state && state->stack) {
        state->stack->stop();
        state->stack->remove();
    }
    state.reset();
}

void logEvent(std::string_view name) {
    count(name);
    if (!isTimeToAsk()) return;
    askForStars();
    startCountingDays();
}

}  // namespace ZBRating
