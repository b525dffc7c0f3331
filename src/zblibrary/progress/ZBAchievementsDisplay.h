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
        Point offset;  // from the middle of what the picture leaves free; texts at one place get a line each
        Point anchor{0.5, 0.5};
        Size size;  // of its box; left out: its own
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
        Optional<Point> imageOffset;  // left out: at the left edge, with the texts beside it
        Optional<Point> from;         // where a banner waits for its entry; left out: above the screen
        Animation animateIn;          // left out: to the upper edge of the screen, and back
        Animation animateOut{.animationDelay = 500};
        bool displayNotification = true;
        WeakRef<ZBAchievementsManager> achievementsManager{};  // then no network shows a banner besides
    };
    explicit ZBAchievementsDisplay(Params params);

    void displayAchievement(const AchievementDefinition& achievement);
    void hideAchievement();  // sends away the one that is shown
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
