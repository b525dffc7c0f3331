#include "zblibrary/progress/ZBAchievementsDisplay.h"

#include <utility>

#include "zblibrary/widgets/StyledText.h"

ZBAchievementsDisplay::ZBAchievementsDisplay(Params params) : params_(std::move(params)) {
    goesOn = true;  // or no further banner would ever come
    setDisplayNotification(params_.displayNotification);
    listening_ = ZBNotification::listen(kAchievementsEvent, [this](const AchievementsEvent& event) {
        if (event.phase != AchievementsEvent::Phase::kCompleted || !params_.displayNotification) return;
        for (const AchievementDefinition* achievement : event.achievements) displayAchievement(*achievement);
    });
}

void ZBAchievementsDisplay::setDisplayNotification(bool displayNotification) {
    params_.displayNotification = displayNotification;
    if (params_.achievementsManager) params_.achievementsManager->setShowBanner(!displayNotification);
}

void ZBAchievementsDisplay::displayAchievement(const AchievementDefinition& achievement) {
    waiting_.push_back(achievement.info);
    if (!banner_) showNext();
}

void ZBAchievementsDisplay::showNext() {
    if (waiting_.empty()) return;
    addBanner(waiting_.front());
    waiting_.pop_front();
    move(params_.animateIn, [this] { hideAchievement(); });
}

void ZBAchievementsDisplay::hideAchievement() {
    if (!banner_) return;
    move(params_.animateOut, [this] {
        banner_->remove();
        showNext();
    });
}

void ZBAchievementsDisplay::addBanner(const AchievementDefinition::Info& info) {
    Group& banner = add<Group>();
    banner.moveTo(params_.from);
    banner.add<BoxGroup>({.style = params_.boxStyle, .size = params_.boxSize});
    const bool areApart = params_.title.offset != params_.description.offset || info.titleLabel.empty() ||
                          info.descriptionLabel.empty();
    const auto addText = [&](const Label& label, const std::string& text, double line) {
        if (!text.empty())
            banner.add<StyledText>({.style = label.style,
                                    .label = text,
                                    .position = label.offset + Point{0, areApart ? 0 : line},
                                    .anchor = label.anchor,
                                    .width = label.size.width,
                                    .height = label.size.height});
    };
    addText(params_.title, info.titleLabel, -10);
    addText(params_.description, info.descriptionLabel, 10);
    if (info.image) banner.add<Image>(*info.image).moveTo(params_.imageOffset);
    banner_ = banner;
}

void ZBAchievementsDisplay::move(const Animation& animation, Callback<void()> onComplete) {
    moving_ = Tween::to(*banner_, {.x = animation.to.x,
                                   .y = animation.to.y,
                                   .time = animation.animationTime,
                                   .delay = animation.animationDelay,
                                   .onComplete = std::move(onComplete)});
}
