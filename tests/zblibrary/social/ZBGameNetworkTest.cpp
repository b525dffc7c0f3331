#include <fmt/format.h>
#include <gtest/gtest.h>

#include "platform/Device.h"
#include "support/StorageTest.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/progress/ZBHighScoresManager.h"
#include "zblibrary/social/ZBGameNetwork.h"

namespace {

struct Network : GameNetworkPlugin {
    void init(Callback<void(bool)> onReady) override { onReady(isReachable); }
    void unlockAchievement(const std::string& id, bool showBanner, Callback<void(bool)> onAnswer) override {
        log += fmt::format("unlock {} {}, ", id, showBanner);
        onAnswer(isReachable);
    }
    void postHighScore(const std::string& id, double score) override {
        log += fmt::format("{} in {}, ", score, id);
    }
    void showAchievements() override {}
    void showLeaderboards(const std::string& id, const std::string& scope) override {
        log += fmt::format("board '{}' '{}', ", id, scope);
    }
    std::string takeLog() { return std::exchange(log, ""); }
    std::string log;
    bool isReachable = true;
};

class ZBGameNetworkTest : public StorageTest {
protected:
    ZBGameNetworkTest() { NativePlugin<GameNetworkPlugin>::provide("gamecenter", network); }
    ~ZBGameNetworkTest() override {
        ZBGameNetwork::stop();
        NativePlugin<GameNetworkPlugin>::withdraw("gamecenter");
        deviceInfo = {};
    }
    static void startOn(const char* system) {
        deviceInfo.system = system;
        ZBGameNetwork::stop();
        ZBGameNetwork::start({.achievements = {{"mole", "gc.mole"}}, .leaderboards = {{"race", "gc.race"}}});
    }

    std::shared_ptr<Network> network = std::make_shared<Network>();
};

TEST_F(ZBGameNetworkTest, ReportsAnUnlockUntilTheNetworkAcceptsIt) {
    ZBGameNetwork::start({.achievements = {{"mole", "gc.mloe"}}});  // typo in an earlier build
    startOn("android");
    ZBGameNetwork::unlockAchievement("mole", false);
    ZBGameNetwork::unlockAchievement("unknown");
    EXPECT_TRUE(ZBGameNetwork::isAchievUnlocked("mole"));
    EXPECT_FALSE(ZBGameNetwork::isAchievUnlocked("unknown"));
    EXPECT_EQ(network->takeLog(), "");

    network->isReachable = false;
    startOn("iphone os");
    EXPECT_EQ(network->takeLog(), "");
    ZBGameNetwork::unlockAchievement("mole");
    EXPECT_EQ(network->takeLog(), "unlock gc.mole true, ");
    network->isReachable = true;
    startOn("iphone os");
    EXPECT_EQ(network->takeLog(), "unlock gc.mole true, ") << "the last report failed";
    startOn("iphone os");
    ZBGameNetwork::unlockAchievement("mole");
    EXPECT_EQ(network->takeLog(), "");
}

TEST_F(ZBGameNetworkTest, IgnoresDamagedAchievements) {
    ZBSettings::write("kGameNetworkAchievementsKey", {{"mole", {{"unlocked", true}}}, {"worm", "damaged"}});
    startOn("iphone os");
    EXPECT_EQ(network->takeLog(), "unlock gc.mole true, ");
}

TEST_F(ZBGameNetworkTest, PostsScoresToConfiguredLeaderboards) {
    startOn("iphone os");
    ZBHighScoresManager<> scores(
        {.categories = {{"race", {.leaderboard = "race"}}}, .postHighScore = ZBGameNetwork::postHighScore});
    scores.addScoreToCategory("race", 12);
    EXPECT_THROW(ZBGameNetwork::postHighScore("chess", 1), std::logic_error);
    ZBGameNetwork::showLeaderboard("race");
    ZBGameNetwork::showLeaderboard();
    EXPECT_EQ(network->takeLog(), "12 in gc.race, board 'gc.race' 'Week', board '' '', ");
}

}  // namespace
