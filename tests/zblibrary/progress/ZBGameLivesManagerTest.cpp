#include <fmt/format.h>
#include <gtest/gtest.h>

#include "zblibrary/progress/ZBGameLivesManager.h"

TEST(GameLivesManager, StaysWithinItsBoundsAndAnnouncesTheEnd) {
    std::string received;
    const Subscription listening = ZBNotification::listen(kLivesEvent, [&](const LivesEvent& event) {
        received += event.phase == LivesEvent::Phase::kEnded
                        ? "end "
                        : fmt::format("{}{} ", event.increased ? '+' : '-', event.lives);
    });
    const auto takeReceived = [&] { return std::exchange(received, ""); };
    ZBGameLivesManager lives({.lives = 9, .maxLives = 3});
    EXPECT_EQ(takeReceived(), "-3 ");
    lives.increaseLives();
    EXPECT_EQ(takeReceived(), "");
    lives.decreaseLives(2);
    lives.increaseLives();
    EXPECT_EQ(takeReceived(), "-1 +2 ");
    lives.decreaseLives(7);
    lives.decreaseLives();
    EXPECT_EQ(takeReceived(), "-0 end end ");
    lives.resetLives();
    EXPECT_EQ(lives.lives(), 3);
    ZBGameLivesManager({.lives = 0});
    EXPECT_EQ(takeReceived(), "+3 end ");
}

TEST(GameLivesManager, DoesNotEndIfAListenerAddsALife) {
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

TEST(GameLivesManager, MayBeDestroyedByAListener) {
    auto lives = std::make_unique<ZBGameLivesManager>(ZBGameLivesManager::Params{});
    const Subscription listening = ZBNotification::listen(kLivesEvent, [&](auto&) { lives.reset(); });
    lives->decreaseLives();
    EXPECT_FALSE(lives);
}
