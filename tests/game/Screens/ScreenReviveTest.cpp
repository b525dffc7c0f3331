/*
 * Checks the screen on which a dead hero waits to revive, either for free when the time is over or
 * at once for coins. The fixture kills the hero and opens the screen, so each test begins two
 * seconds into the countdown. The countdown follows the wall clock while the screen's animations
 * follow the frame clock, so tests move both together.
 */
#include "game/Configs/Credits.h"
#include "game/Configs/ZBAudioConfig.h"
#include "game/Player/LifeManager.h"
#include "game/Player/ReviveManager.h"
#include "game/Screens/ScreenRevive/ScreenRevive.h"
#include "support/ScreenTest.h"
#include "zblibrary/storage/ZBCredits.h"

namespace {

class Revive : public ScreenTest {
protected:
    Revive() { die(); }

    // Also serves tests that need another death after a revival. The hero is reported dead only if
    // still alive, so that one death does not count twice.
    void die() {
        LifeManager::removeLife(LifeManager::getLife());
        if (ReviveManager::isHeroAlive()) ReviveManager::heroDied();
        Scenes::goTo<ScreenRevive>();
        advanceSeconds(2);
    }
    // Advances the frame clock and the wall clock.
    void advanceSeconds(int seconds) {
        for (int i = 0; i < seconds; ++i) {
            // The wall clock moves first, so that the frames of this second already see the new
            // time.
            now += 1;
            Frame::advanceFor(1000);
        }
    }
    static bool isOnReviveScreen() { return isAt<ScreenRevive>(); }
};

}  // namespace

TEST_F(Revive, EndsWhenTheReviveTimeIsOver) {
    // The countdown starts at 30 seconds, two of which have passed in the fixture. After 26 more,
    // 2 are left; the last 7 seconds cover these and the closing of the screen.
    EXPECT_TRUE(shows("00m28s"));
    advanceSeconds(26);
    EXPECT_TRUE(shows("00m02s"));
    EXPECT_EQ(LifeManager::getLife(), 0);
    advanceSeconds(7);
    EXPECT_FALSE(isOnReviveScreen());
    EXPECT_EQ(LifeManager::getLife(), 10);
}

TEST_F(Revive, CanBeBoughtWithCoins) {
    advanceSeconds(1);
    // One coin less than the price of 60, so the tap leads to an offer of coins and the hero stays
    // dead.
    ZBCredits::setCredits(kCreditCoins, 59);
    tap("btRevive");
    advanceSeconds(1);
    EXPECT_TRUE(shows("300 coins"));
    pressBack();
    advanceSeconds(1);
    EXPECT_FALSE(ReviveManager::isHeroAlive());
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 59);

    ZBCredits::setCredits(kCreditCoins, 60);
    tap("btRevive");
    // The second tap comes when the coins are already spent, and must not disturb the revival.
    tap("btRevive");
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 0);
    EXPECT_TRUE(shows("Rise!"));
    advanceSeconds(3);
    EXPECT_FALSE(isOnReviveScreen());
}

TEST_F(Revive, IgnoresTheBuyButtonRightAfterOpeningAndInTheLastSecond) {
    ZBCredits::setCredits(kCreditCoins, 60);
    // Ends the death from the fixture, so that the screen opens anew and the taps start with its
    // first frames.
    ReviveManager::heroRevived(true);
    LifeManager::removeLife(LifeManager::getLife());
    Scenes::goTo<ScreenRevive>();
    for (int time = 0; time < 1900; time += 100) {  // the screen fades in during the first second
        Frame::advanceFor(100);
        tap(Screen::fromCenter(150, 80));
    }
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 60);
    // The cast drops the fraction, so less than a second is left but the hero is still dead. The
    // 60 coins would pay for a revival, so an accepted tap would show in the balance.
    advanceSeconds(static_cast<int>(ReviveManager::timeToRevive()));
    ASSERT_TRUE(shows("00m00s"));
    tap("btRevive");
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 60);
}

TEST_F(Revive, CancelsTouchesOnButtonsWhenTheHeroRevives) {
    ZBCredits::setCredits(kCreditCoins, 60);
    for (const Point button : {Screen::fromCenter(150, 80), Screen::fromBottomLeft(28, 28)}) {
        // The finger stays down until the hero revives, and lifts only then. That must neither buy
        // a revival nor open an overlay.
        Touches::press(0, button);
        while (!ReviveManager::isHeroAlive()) advanceSeconds(1);
        Touches::release(0, button);
        Frame::advance();
        EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 60);
        EXPECT_FALSE(Scenes::overlay());
        die();
    }
}

TEST_F(Revive, WaitsUntilTheSettingsAreClosed) {
    tap("btSettings");
    // Longer than the 28 seconds left: the hero revives behind the settings, but the screen must
    // not change under them.
    advanceSeconds(35);
    EXPECT_TRUE(ReviveManager::isHeroAlive());
    EXPECT_TRUE(isOnReviveScreen());
    pressBack();
    advanceSeconds(4);
    EXPECT_FALSE(isOnReviveScreen());
}

TEST_F(Revive, StopsTheTitleMusicWhenTheSettingsClose) {
    tap("btSettings");
    advanceSeconds(1);
    tap("btMusic");
    // Switching music off and on starts the title music, which does not belong to this screen.
    tap("btMusic");
    EXPECT_TRUE(ZBAudio::soundIsPlaying(kBGMTitle));
    pressBack();
    advanceSeconds(1);
    EXPECT_FALSE(ZBAudio::soundIsPlaying(kBGMTitle));
}

TEST_F(Revive, PlaysItsOwnSoundAgainAfterSoundIsSwitchedOffAndOn) {
    ASSERT_TRUE(ZBAudio::soundIsPlaying(kSFXReviveFairyLoop));
    tap("btSettings");
    advanceSeconds(1);
    tap("btSound");
    tap("btSound");
    // The loop stays silent while the settings are open, and starts again once they close.
    EXPECT_FALSE(ZBAudio::soundIsPlaying(kSFXReviveFairyLoop));
    pressBack();
    advanceSeconds(1);
    EXPECT_TRUE(ZBAudio::soundIsPlaying(kSFXReviveFairyLoop));
}

// The hero may revive at the moment when the screen opens.
TEST_F(Revive, EndsIfTheHeroIsAlreadyAlive) {
    ReviveManager::heroRevived(true);
    Scenes::goTo<ScreenRevive>();
    advanceSeconds(4);
    EXPECT_FALSE(isOnReviveScreen());
    EXPECT_EQ(LifeManager::getLife(), 10);
}
