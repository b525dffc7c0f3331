#include "zblibrary/prompts/ZBContentFeedback.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "platform/Clock.h"
#include "platform/Device.h"
#include "platform/Screen.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/device/ZBBuildSettingsInfo.h"
#include "zblibrary/prompts/ZBFeedbackDialogue.h"
#include "zblibrary/prompts/ZBInteractionManager.h"
#include "zblibrary/prompts/ZBMailDialogue.h"
#include "zblibrary/prompts/ZBRateDialogue.h"
#include "zblibrary/prompts/ZBRating.h"
#include "zblibrary/style/Image.h"

namespace {

constexpr double kClosedScale = 0.001;

Mail feedbackMail() {
    const auto build = ZBBuildSettingsInfo::read();
    const auto orDash = [](const std::string& value) { return value.empty() ? "-" : value; };
    return {.to = ZBRating::config().mailTo,
            .subject = build.appName + " - Feedback Mail",
            .body = fmt::format("Write below your comments, critics and suggestions about this app. "
                                "Your feedback is very important to us!\n\n\n\n\n"
                                "System Info\n\n"
                                "App name: {}\nApp Version: {}\nDevice Model: {}\nDevice Architecture: {}\n"
                                "Platform Name: {}\nPlatform Version: {}\nApp Version Code: {}\n"
                                "Display Density Name: {}\n",
                                orDash(build.appName), orDash(build.version), orDash(deviceInfo.model),
                                orDash(deviceInfo.processor), orDash(deviceInfo.system),
                                orDash(deviceInfo.systemVersion), build.versionCode,
                                orDash(deviceInfo.densityName))};
}

void askForMail() {
    ZBMailDialogue{.title = "Help us Improve!",
                   .message = "Would you help us improve by sending some feedback?",
                   .mailButton = "Sure!",
                   .mailCancelButton = "No, thanks.",
                   .mail = feedbackMail()}
        .show();
}

void showThanks() {
    const auto close = [] { ZBInteractionManager::notify("refusedFeedback"); };
    ZBFeedbackDialogue{
        .title = "Thank You!",
        .message = fmt::format("Thanks for your feedback on {}!", ZBBuildSettingsInfo::read().appName),
        .actions = {{"Ok", close}},
        .cancel = close}
        .show();
}

std::vector<ZBContentFeedback::Star> defaultStars() {
    const auto improve = ZBRating::config().forKids ? showThanks : askForMail;
    const auto rate = [] { ZBRateDialogue{.rateAlert = ZBRating::config()}.show(); };
    return {{"\"Awful.\"", improve},
            {"\"Bad.\"", improve},
            {"\"Good.\"", improve},
            {"\"Great!\"", rate},
            {"\"Awesome!\"", rate}};
}

}  // namespace

ZBContentFeedback::ZBContentFeedback(ZBContentStack& stack, Params params)
    : ZBContent(stack), params_(std::move(params)), box_(add<Group>()) {
    const auto defaults = defaultStars();
    if (params_.stars.empty()) params_.stars = defaults;
    for (size_t i = 0; i < std::min(params_.stars.size(), defaults.size()); ++i) {
        Star& star = params_.stars[i];
        if (star.label.empty()) star.label = defaults[i].label;
        if (!star.action) star.action = defaults[i].action;
    }
    const auto& style = params_.stylesheet;
    insert(newBackground(style.background), 0).blockTouches();

    box_.moveTo(Screen::geometry().visible.center());
    box_.add<Image>({.image = style.imageSheet, .frame = "box_rating"});
    box_.add<StyledText>({.style = style.title,
                          .label = params_.title,
                          .position = style.titlePosition,
                          .width = 240,
                          .align = Text::Align::kCenter});
    addStars();
    starText_ = &box_.add<StyledText>({.style = style.starsText, .position = style.starsTextPosition});
    addButtons();
}

void ZBContentFeedback::addStars() {
    const auto& style = params_.stylesheet;
    const double center = static_cast<double>(params_.stars.size() + 1) / 2;
    for (size_t number = 1; number <= params_.stars.size(); ++number) {
        auto& star = box_.add<StateImage<bool>>(
            {.image = style.imageSheet, .states = {{true, "ratingstar_on"}, {false, "ratingstar_off"}}});
        star.moveTo(style.starsPosition + style.starsOffset * (static_cast<double>(number) - center));
        star.name = "star" + std::to_string(number);
        // Called for all phases of a touch, so the player can also slide the finger along the stars.
        star.onTouch = [this, number](const Touch&) {
            selectIndex(number);
            return true;
        };
        stars_.push_back(&star);
    }
}

void ZBContentFeedback::addButtons() {
    const auto& style = params_.stylesheet;
    box_.add<ButtonWidget>(
        {.style = style.later, .label = "Later", .position = style.laterPosition, .onRelease = [this] {
             later();
         }});
    confirmButton_ = &box_.add<StateButton<bool>>(
        {.states = {{false, {.style = style.confirmDisabled, .label = "Vote"}},
                    {true,
                     {.style = style.confirmEnabled, .label = "Vote", .onRelease = [this] { vote(); }}}},
         .position = style.confirmPosition});
}

void ZBContentFeedback::selectIndex(size_t number) {
    selectedIndex_ = std::min(number, stars_.size());
    if (selectedIndex_ > 0) starText_->setText(params_.stars[selectedIndex_ - 1].label);
    for (size_t i = 0; i < stars_.size(); ++i) stars_[i]->setImageState(i < number);
    confirmButton_->setState(selectedIndex_ > 0);
}

void ZBContentFeedback::onOpening() {
    ZBInteractionManager::notify("displayedFeedbackContent", Clock::wallTime());
}

void ZBContentFeedback::later() {
    ZBInteractionManager::notify("cancelFeedback");
    finish();
    ZBAnalytics::sendEventHit("ZB-General", "Feedback", "Later");
}

void ZBContentFeedback::vote() {
    ZBInteractionManager::notify("acceptedFeedback");
    ZBAnalytics::sendEventHit("ZB-General", "Feedback", "Confirm", static_cast<double>(selectedIndex_));
    finish(params_.stars[selectedIndex_ - 1].action);
}

void ZBContentFeedback::animateIn(Callback<void()> onDone) {
    constexpr double kFadeTime = 200;  // ms; the box opens afterwards
    box_.scaleTo(kClosedScale);
    tweens.start("alphaTransition", Tween::to(*this, {.alpha = 1, .time = kFadeTime}));
    tweens.start("scaleTransition", Tween::to(box_, {.xScale = 1,
                                                     .yScale = 1,
                                                     .time = 300,
                                                     .delay = kFadeTime,
                                                     .easing = Easing::outBack,
                                                     .onStop = std::move(onDone)}));
}

void ZBContentFeedback::animateOut(Callback<void()> onDone) {
    constexpr double kShrinkTime = 150;
    tweens.start("scaleTransition",
                 Tween::to(box_, {.xScale = kClosedScale, .yScale = kClosedScale, .time = kShrinkTime}));
    tweens.start(
        "alphaTransition",
        Tween::to(*this, {.alpha = 0, .time = 200, .delay = kShrinkTime, .onStop = std::move(onDone)}));
}
