#include <fmt/core.h>
#include <gtest/gtest.h>

#include <limits>

#include "support/StorageTest.h"
#include "zblibrary/progress/ZBPlayerLevelManager.h"

namespace {

class ZBPlayerLevelManagerTest : public StorageTest {
protected:
    // Announced events, for example "up2 up3 +10".
    std::string announced;
    double toLevelUp = 0;  // value that listeners get
    Subscription listening = ZBNotification::listen(kPlayerLevelNotification, [this](auto& event) {
        announced += event.phase == PlayerLevelEvent::Phase::kLevelIncrease
                         ? fmt::format("up{} ", event.target.getLevel())
                         : fmt::format("+{}", event.increasedExperience);
        toLevelUp = event.target.getExperienceDeltaToLevelUp();
    });

    const ZBPlayerLevelManager::Params game{
        .key = "Player",
        .minLevel = 1,
        .initialExperienceToLevelUp = 15,
        .experienceProgression = tabledProgression({0, 15, 35, 60, 80, 90, 100, 110, 120, 130, 140, 150})};
};

TEST_F(ZBPlayerLevelManagerTest, RaisesAsManyLevelsAsTheGainCovers) {
    struct Case {
        double before, gain;
        int level;
        double delta, toLevelUp;
        const char* announced;
    };
    for (const Case& c : {Case{10, 50, 3, 10, 60, "up2 up3 +10"}, Case{0, 15, 2, 0, 35, "up2 +0"},
                          Case{3, 0, 1, 3, 15, "+0"}, Case{3, -5, 1, 3, 15, ""},
                          Case{0, 1030 + 150 * 3 + 7, 15, 7, 150,
                               "up2 up3 up4 up5 up6 up7 up8 up9 up10 up11 up12 up13 up14 up15 +7"}}) {
        ZBPlayerLevelManager player(game);
        player.reset();
        player.increaseExperience(c.before);
        announced.clear();
        player.increaseExperience(c.gain);
        EXPECT_EQ(player.getLevel(), c.level) << c.gain;
        EXPECT_EQ(player.getExperienceDelta(), c.delta) << c.gain;
        EXPECT_EQ(player.getExperienceDeltaToLevelUp(), c.toLevelUp) << c.gain;
        EXPECT_EQ(toLevelUp, c.toLevelUp) << c.gain;
        EXPECT_EQ(announced, c.announced);
    }
}

TEST_F(ZBPlayerLevelManagerTest, SetsExperienceAndLevel) {
    const Subscription broken = ZBNotification::listen(
        kPlayerLevelNotification, [](auto&) { throw std::runtime_error("broken listener"); });
    ZBPlayerLevelManager player(game);
    player.setCurrentExperience(60);
    EXPECT_EQ(std::exchange(announced, ""), "up2 up3 +10");
    player.setCurrentExperience(20);  // doesn't lower the level
    EXPECT_EQ(std::exchange(announced, ""), "+-40");
    EXPECT_EQ(player.getLevel(), 3);
    player.increaseLevel();
    EXPECT_EQ(std::exchange(announced, ""), "up4 ");
    EXPECT_EQ(player.getCurrentExperience(), 110);
    player.setLevel(2);
    player.increaseExperience(5);  // also raises the level to match the total
    EXPECT_EQ(std::exchange(announced, ""), "up3 up4 +5");
    EXPECT_EQ(player.getCurrentExperience(), 115);

    ZBPlayerLevelManager novice({.key = "novice"});
    novice.setLevel(0);
    novice.increaseExperience(1600);
    novice.increaseExperience(std::numeric_limits<double>::infinity());
    EXPECT_EQ(novice.getLevel(), 2);
    EXPECT_EQ(novice.getExperienceDelta(), 100);
}

TEST_F(ZBPlayerLevelManagerTest, ContinuesFromSavedData) {
    ZBPlayerLevelManager(game).increaseExperience(60);
    restart();
    ZBPlayerLevelManager::Params harder = game;
    harder.experienceProgression = constantProgression(1000);
    ZBPlayerLevelManager player(harder);
    EXPECT_EQ(player.getLevel(), 3);
    EXPECT_EQ(player.getExperienceDelta(), 10);
    EXPECT_EQ(player.getExperienceForLevel(4), 110);  // saved before the progression changed
    EXPECT_EQ(player.getExperienceForLevel(5), 1110);

    Json damaged = *ZBSettings::find("Player");
    damaged["currentLevel"] = 2147483647;
    damaged["currentExperience"] = 1e300;
    ZBSettings::write("Player", damaged);
    ZBPlayerLevelManager repaired(game);
    EXPECT_EQ(repaired.getLevel(), 3);
    repaired.increaseExperience(1);
    EXPECT_EQ(repaired.getLevel(), 4);

    ZBSettings::write("Player", {{"currentLevel", "three"}});
    EXPECT_EQ(ZBPlayerLevelManager(game).getLevel(), 1);
}

TEST_F(ZBPlayerLevelManagerTest, ComputesTotalsFromItsProgression) {
    ZBPlayerLevelManager geometric({.key = "geometric"});
    EXPECT_DOUBLE_EQ(geometric.getExperienceForLevel(5), 9543.552);
    ZBPlayerLevelManager linear({.key = "linear", .experienceProgression = linearProgression(500, 2400)});
    EXPECT_EQ(linear.getExperienceForLevel(5), 1500 + 2000 + 2400 + 2400);
}

TEST_F(ZBPlayerLevelManagerTest, StopsAtMaxLevelAndIfTheProgressionDoesNotGrow) {
    ZBPlayerLevelManager::Params params = game;
    params.maxLevel = 2;
    ZBPlayerLevelManager player(params);
    player.increaseExperience(1000);
    EXPECT_EQ(player.getLevel(), 2);
    EXPECT_LT(player.getCurrentExperience(), 50);

    ZBPlayerLevelManager stuck({.key = "stuck", .experienceProgression = constantProgression(0)});
    stuck.increaseExperience(5000);
    EXPECT_EQ(stuck.getLevel(), 2);
}

TEST_F(ZBPlayerLevelManagerTest, StopsAGainIfAListenerLowersTheLevel) {
    ZBPlayerLevelManager player(game);
    int times = 0;
    const Subscription loweringLevel = ZBNotification::listen(kPlayerLevelNotification, [&](auto&) {
        if (++times < 100 && player.getLevel() > 3) player.setLevel(3);
    });
    player.increaseExperience(120);
    EXPECT_EQ(announced, "up2 up3 up4 +10");
    EXPECT_EQ(player.getLevel(), 3);
    EXPECT_EQ(player.getCurrentExperience(), 120);
}

TEST_F(ZBPlayerLevelManagerTest, KeepsTheLevelIfASavedFieldIsDamaged) {
    ZBPlayerLevelManager(game).increaseExperience(1180 + 14 * 150 + 20);
    const std::string savedText = ZBSettings::find("Player")->dump();
    const double next = ZBPlayerLevelManager(game).getExperienceForLevel(28);
    for (const auto& [original, damaged] : {std::pair{"\"5\":190", "\"4\":190"},
                                            {"\"5\":190.0", "\"5\":\"90.0\""},
                                            {"\"1\":0", "\"q\":0"},
                                            {"experienceForLevel", "experienceForLavel"},
                                            {"currentLevel", "currentLeval"},
                                            {"\"currentExperience\"", "\"currentExperienca\""},
                                            {"currentExperienceDelta", "current"}}) {
        SCOPED_TRACE(damaged);
        std::string text = savedText;
        ASSERT_NE(text.find(original), std::string::npos);
        text.replace(text.find(original), std::string_view(original).size(), damaged);
        ZBSettings::write("Player", Json::parse(text));
        ZBPlayerLevelManager player(game);
        EXPECT_EQ(player.getLevel(), 27);
        EXPECT_EQ(player.getExperienceForLevel(28), next);
        EXPECT_GE(player.getCurrentExperience(), next - 150);
    }
}

}  // namespace
