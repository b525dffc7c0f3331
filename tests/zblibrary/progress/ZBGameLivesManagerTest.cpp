#include <fmt/format.h>
#include <gtest/gtest.h>

#include "zblibrary/progress/ZBGameLivesManager.h"

TEST(GameLivesManager, StaysWithinItsBoundsAndTellsOfTheEnd) {
    std::string heard;
    const Subscription listening = ZBNotification::listen(kLivesEvent, [&](const LivesEvent& event) {
        heard += event.phase == LivesEvent::Phase::kEnded
                     ? "end "
                     : fmt::format("{}{} ", event.increased ? '+' : '-', event.lives);
    });
    const auto told = [&] { return std::exchange(heard, ""); };
    ZBGameLivesManager lives({.lives = 9, .maxLives = 3});
    EXPECT_EQ(told(), "-3 ");
    lives.increaseLives();
    EXPECT_EQ(told(), "");
    lives.decreaseLives(2);
    lives.increaseLives();
    EXPECT_EQ(told(), "-1 +2 ");
    lives.decreaseLives(7);
    lives.decreaseLives();
    EXPECT_EQ(told(), "-0 end end ");
    lives.resetLives();
    EXPECT_EQ(lives.lives(), 3);
    ZBGameLivesManager({.lives = 0});
    EXPECT_EQ(told(), "+3 end ");
}

TEST(GameLivesManager, EndsNothingForWhoeverBuysALifeInTime) {
    ZBGameLivesManager lives({});
    bool hasEnded = false;
    const Subscription listening = ZBNotification::listen(kLivesEvent, [&](const LivesEvent& event) {
        hasEnded |= event.phase == LivesEvent::Phase::kEnded;
        if (event.lives == 0) lives.increaseLives();
    });
    lives.decreaseLives();
    EXPECT_EQ(lives.lives(), 1);
    EXPECT_FALSE(hasEnded);
}

TEST(GameLivesManager, MayBeDestroyedByWhoeverHearsOfTheLastLife) {
    auto lives = std::make_unique<ZBGameLivesManager>(ZBGameLivesManager::Params{});
    const Subscription listening = ZBNotification::listen(kLivesEvent, [&](auto&) { lives.reset(); });
    lives->decreaseLives();
    EXPECT_FALSE(lives);
}
