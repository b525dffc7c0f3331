/*
 * Plays the opening cut scene on a simulated frame clock and checks the ways it can end: by
 * itself, by the back key and by a tap on "Skip". The fixture starts the scene anew, so each test
 * begins 1.5 seconds into it.
 */
#include "game/Screens/ScreenInitialCutScene/ScreenInitialCutScene.h"
#include "game/World/ContinentLevelsManager.h"
#include "support/ScreenTest.h"

namespace {

class InitialCutScene : public ScreenTest {
protected:
    InitialCutScene() {
        // Any site other than 1 would do: the first test can then see that the end of the scene
        // sets it to 1.
        ContinentLevelsManager::setCurrentDigSite(3);
        Scenes::goTo<ScreenInitialCutScene>();
        Frame::advanceFor(1500);
    }
    static bool isPlaying() { return isAt<ScreenInitialCutScene>(); }
};

}  // namespace

TEST_F(InitialCutScene, LeadsToTheFirstDigSiteAtItsEnd) {
    Frame::advanceFor(15'000);
    EXPECT_TRUE(isPlaying());
    Frame::advanceFor(10'000);
    EXPECT_FALSE(isPlaying());
    EXPECT_EQ(ContinentLevelsManager::getLevel().savedInfos.currentDigSite, 1);
}

TEST_F(InitialCutScene, IsSkippedByTheSecondOfTwoQuickBackKeys) {
    pressBack();
    Frame::advanceFor(3000);
    pressBack();  // "Skip" was fading out: this key only shows it again
    Frame::advanceFor(1000);
    EXPECT_TRUE(isPlaying());
    pressBack();
    Frame::advanceFor(500);
    EXPECT_FALSE(isPlaying());
}

TEST_F(InitialCutScene, IsSkippedOnceByATapOnTheSkipButton) {
    EXPECT_FALSE(shows("Skip"));
    tap({240, 160});
    EXPECT_TRUE(shows("Skip"));
    tap("Skip");
    tap({240, 160});
    Frame::advanceFor(500);
    EXPECT_FALSE(isPlaying());
    // Neither the extra tap nor the time when the scene would have ended by itself may change the
    // scene again.
    const Scene* next = Scenes::current();
    Frame::advanceFor(25'000);
    EXPECT_EQ(Scenes::current(), next);
}
