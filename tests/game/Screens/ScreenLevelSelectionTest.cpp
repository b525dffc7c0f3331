/*
 * Drives the game map and the globe on which the player picks a continent, with taps, drags and
 * the back key. Most tests open the globe, send touches at fixed points, let frames pass so that
 * animations end, and then check which screen is current. The "btPrev" button serves as the sign
 * that the globe has scrolled, as it is hidden at the first continent.
 */
#include "game/Configs/UpgradableConfig.h"
#include "game/Screens/ScreenGame/ScreenGame.h"
#include "game/Screens/ScreenLevelSelection/ScreenLevelSelection.h"
#include "platform/Sound.h"
#include "support/ScreenTest.h"
#include "zblibrary/economy/ZBProducts.h"

namespace {

class LevelSelection : public ScreenTest {
protected:
    static void openMap() {
        Scenes::goTo<ScreenGame>();
        Frame::advanceFor(5000);
    }
    static void openGlobe() {
        Scenes::goTo<ScreenLevelSelection>();
        Frame::advanceFor(500);
    }
    // Buys balloon levels as the forge does.
    static void raiseBalloonTo(int level) {
        // A balloon starts at level 1 and each purchase adds one, so the loop begins at 1: for
        // level 3 it buys twice.
        const Product balloon{.name = std::string(kUpgradableBalloon), .consumable = true};
        for (int i = 1; i < level; ++i) ZBProducts::buyProduct(balloon);
    }
    static int continent() { return ContinentLevelsManager::getLevel().index; }
    static int soundsPlaying() {
        int playing = 0;
        // Channels are numbered from 1, so the last one is included.
        for (int channel = 1; channel <= Sound::kChannels; ++channel) playing += Sound::isActive(channel);
        return playing;
    }
};

}  // namespace

TEST_F(LevelSelection, SelectsOnlyContinentsThatTheBalloonCanReach) {
    raiseBalloonTo(3);
    openGlobe();
    EXPECT_FALSE(shows("btPrev"));
    for (int i = 0; i < 3; ++i) {
        tap("btNext");
        Frame::advanceFor(300);
    }
    // Three steps lead from continent 1 to 4, which is too far for balloon level 3. The tap opens
    // a message instead of the map, and the current continent stays 1.
    tap("Pyrrhia");
    Frame::advanceFor(700);
    EXPECT_TRUE(shows("Flying Fortress"));
    tap("Ok");
    Frame::advanceFor(700);
    ASSERT_TRUE(isAt<ScreenLevelSelection>());
    EXPECT_EQ(continent(), 1);

    tap("btPrev");
    Frame::advanceFor(300);
    tap("Kryos");
    Frame::advanceFor(700);
    EXPECT_TRUE(isAt<ScreenGame>());
    EXPECT_EQ(continent(), 3);
}

TEST_F(LevelSelection, AnnouncesWhenTheMapAndTheGlobeAreEnteredAndLeft) {
    std::string events;
    const auto enters = ZBNotification::listen(kSceneEnterNotification,
                                               [&](auto& path, auto&) { events += "to " + path + "\n"; });
    const auto exits = ZBNotification::listen(kSceneExitNotification,
                                              [&](auto& path, auto&) { events += "from " + path + "\n"; });
    openMap();
    openGlobe();
    openMap();
    // A screen announces its exit before the next one announces its entry. The last map is still
    // open, so it has no "from" line.
    EXPECT_EQ(events,
              "to Screens.ScreenGame.ScreenGame\n"
              "from Screens.ScreenGame.ScreenGame\n"
              "to Screens.ScreenLevelSelection.ScreenLevelSelection\n"
              "from Screens.ScreenLevelSelection.ScreenLevelSelection\n"
              "to Screens.ScreenGame.ScreenGame\n");
}

TEST_F(LevelSelection, AcceptsATapThatMovesALittle) {
    openGlobe();
    Touches::press(0, {240, 160});
    Frame::advance();
    // The finger moves by 18 units, which must still count as a tap.
    Touches::move(0, {258, 160});
    Touches::release(0, {258, 160});
    Frame::advanceFor(1000);
    EXPECT_TRUE(isAt<ScreenGame>());
}

TEST_F(LevelSelection, ScrollsOnADragWithoutSelectingAContinent) {
    openGlobe();
    Touches::press(0, {300, 160});
    // The finger goes 240 units to the left in steps of 10, with a frame before each step, so that
    // the screen sees a drag and not a jump.
    for (int x = 290; x >= 60; x -= 10) {
        Frame::advance();
        Touches::move(0, {static_cast<double>(x), 160});
    }
    Touches::release(0, {60, 160});
    Frame::advanceFor(1000);
    EXPECT_TRUE(isAt<ScreenLevelSelection>());
    EXPECT_TRUE(shows("btPrev"));
    EXPECT_FALSE(shows("Ok"));
}

TEST_F(LevelSelection, ScrollsOnASwipeFromTheSeaButNotFromAMeter) {
    struct Case {
        Point from, to;
        bool scrolls;
    };
    for (const Case& swipe : {Case{{440, 160}, {240, 160}, true}, Case{{60, 14}, {240, 160}, false}}) {
        // Opens a new globe for each swipe, so that "btPrev" is hidden again before it.
        openGlobe();
        Touches::press(0, swipe.from);
        for (int step = 1; step <= 10; ++step) {
            Frame::advance();
            // Moves a tenth of the way per frame: at step 5 the first swipe is at x = 440 - 200 *
            // 0.5 = 340.
            Touches::move(0, swipe.from + (swipe.to - swipe.from) * (step / 10.0));
        }
        Touches::release(0, swipe.to);
        Frame::advanceFor(1000);
        EXPECT_TRUE(isAt<ScreenLevelSelection>());
        EXPECT_EQ(shows("btPrev"), swipe.scrolls);
    }
}

TEST_F(LevelSelection, KeepsOneMusicPlayingWhenThePlayerReturnsToTheSameContinent) {
    openMap();
    const int playing = soundsPlaying();
    // Without any sound here, the comparison at the end would hold even if no music came back.
    ASSERT_GT(playing, 0);
    openGlobe();
    pressBack();
    Frame::advanceFor(5000);
    ASSERT_TRUE(isAt<ScreenGame>());
    EXPECT_EQ(soundsPlaying(), playing);
}
