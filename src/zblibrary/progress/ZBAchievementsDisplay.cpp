#include "zblibrary/progress/ZBAchievementsDisplay.h"

#include <algorithm>
#include <utility>

#include "zblibrary/widgets/StyledText.h"

ZBAchievementsDisplay::ZBAchievementsDisplay(Params params) : params_(std::move(params)) {
    // `Tween::cancelAll` also skips nodes with this flag. If it cancelled the tween of a banner, the banner
    // would never be removed, and the next banners would never appear.
    ignoresPauseAll = true;
    const auto belowTop = [](double distance) {
        const Rect& screen = Screen::geometry().visible;
        return Point{screen.center().x, screen.y + distance};
    };
    if (!params_.from) params_.from = belowTop(-25);
    if (!params_.animateIn.to) params_.animateIn.to = belowTop(25);
    if (!params_.animateOut.to) params_.animateOut.to = belowTop(-25);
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
    queue_.push_back(achievement.info);
    if (!banner_) showNext();
}

void ZBAchievementsDisplay::showNext() {
    if (queue_.empty()) return;
    addBanner(queue_.front());
    queue_.pop_front();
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
    banner.moveTo(*params_.from);
    banner.add<BoxGroup>({.style = params_.boxStyle, .size = params_.boxSize});
    const bool useGivenOffsets = params_.title.offset != params_.description.offset ||
                                 info.titleLabel.empty() || info.descriptionLabel.empty();
    double textOffset = 0;  // moves the texts to the right, beside the image
    if (info.image) {
        Image& image = banner.add<Image>(*info.image);
        const double margin = std::max((params_.boxSize.height - image.height()) / 2, 0.0);
        const double imageSpace = margin + image.width();
        image.moveTo(
            params_.imageOffset.value_or(Point{(imageSpace + margin - params_.boxSize.width) / 2, 0}));
        if (!params_.imageOffset) textOffset = imageSpace / 2;
    }
    const auto addText = [&](const Label& label, const std::string& text, double lineOffset) {
        if (!text.empty())
            banner.add<StyledText>(
                {.style = label.style,
                 .label = text,
                 .position = label.offset + Point{textOffset, useGivenOffsets ? 0 : lineOffset},
                 .anchor = label.anchor,
                 .width = label.size.width,
                 .height = label.size.height});
    };
    addText(params_.title, info.titleLabel, -10);
    addText(params_.description, info.descriptionLabel, 10);
    banner_ = banner;
}

void ZBAchievementsDisplay::move(const Animation& animation, Callback<void()> onComplete) {
    tween_ = Tween::to(*banner_, {.x = animation.to->x,
                                  .y = animation.to->y,
                                  .time = animation.animationTime,
                                  .delay = animation.animationDelay,
                                  .onComplete = std::move(onComplete)});
}
