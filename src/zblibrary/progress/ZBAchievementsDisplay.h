// Shows completed achievements as banners that slide in from above the screen, one after the other.
//
//     content.add<ZBAchievementsDisplay>({.title = {.offset = {0, -10}},
//                                         .description = {.style = {.size = 10}, .offset = {0, 10}}});
#pragma once

#include <deque>

#include "platform/Callback.h"
#include "platform/Optional.h"
#include "platform/Screen.h"
#include "platform/Tween.h"
#include "zblibrary/progress/ZBAchievementsManager.h"
#include "zblibrary/style/TextStyle.h"
#include "zblibrary/widgets/BoxGroup.h"

class ZBAchievementsDisplay : public Group {
public:
    struct Label {
        TextStyle style;
        // Relative to the centre of the banner. If title and description have the same offset, the title is
        // placed above the description.
        Point offset;
        Point anchor{0.5, 0.5};
        Size size;  // size of the text box; default: the size of the text
    };
    struct Animation {
        double animationTime = 1000;  // ms
        double animationDelay = 0;
        Optional<Point> to;
    };
    struct Params {
        BoxStyle boxStyle{.background = {Color{0.2f, 0.25f, 0.35f}}};
        Size boxSize{200, 50};
        Label title;
        Label description{.style = {.size = 10}};
        Optional<Point> imageOffset;  // from the centre; default: at the left edge, and the texts move right
        Optional<Point> from;         // start position of a banner; default: above the screen
        Animation animateIn;          // default: moves to the top of the screen
        Animation animateOut{.animationDelay = 500};  // default: moves back above the screen
        bool displayNotification = true;
        // If set, ZBGameNetwork doesn't show its own banners while `displayNotification` is true.
        WeakRef<ZBAchievementsManager> achievementsManager{};
    };
    explicit ZBAchievementsDisplay(Params params);

    void displayAchievement(const AchievementDefinition& achievement);
    void hideAchievement();  // hides the current banner; the next one follows
    void setDisplayNotification(bool displayNotification);

    void pause() { tween_.pause(); }
    void resume() { tween_.resume(); }

private:
    void showNext();
    void addBanner(const AchievementDefinition::Info& info);
    void move(const Animation& animation, Callback<void()> onComplete);

    Params params_;
    std::deque<AchievementDefinition::Info> queue_;
    WeakRef<Group> banner_;
    Tween tween_;
    Subscription listening_;
};
