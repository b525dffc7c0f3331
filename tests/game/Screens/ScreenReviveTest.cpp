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

    void die() {
        LifeManager::removeLife(LifeManager::getLife());
        if (ReviveManager::isHeroAlive()) ReviveManager::heroDied();
        Scenes::goTo<ScreenRevive>();
        pass(2);
    }
    // Both clocks.
    void pass(int seconds) {
        for (int i = 0; i < seconds; ++i) {
            now += 1;
            Frame::advanceFor(1000);
        }
    }
    static bool isResting() { return isAt<ScreenRevive>(); }
};

}  // namespace

TEST_F(Revive, LastsUntilTheTimeHasCome) {
    EXPECT_TRUE(shows("00m28s"));
    pass(26);
    EXPECT_TRUE(shows("00m02s"));
    EXPECT_EQ(LifeManager::getLife(), 0);
    pass(7);
    EXPECT_FALSE(isResting());
    EXPECT_EQ(LifeManager::getLife(), 10);
}

TEST_F(Revive, IsForSale) {
    pass(1);
    ZBCredits::setCredits(kCreditCoins, 59);
    tap("btRevive");
    pass(1);
    EXPECT_TRUE(shows("300 coins"));
    pressBack();
    pass(1);
    EXPECT_FALSE(ReviveManager::isHeroAlive());
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 59);

    ZBCredits::setCredits(kCreditCoins, 60);
    tap("btRevive");
    tap("btRevive");
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 0);
    EXPECT_TRUE(shows("Rise!"));
    pass(3);
    EXPECT_FALSE(isResting());
}

TEST_F(Revive, IsNotSoldToWhoStillStrikesNorInTheLastSecond) {
    ZBCredits::setCredits(kCreditCoins, 60);
    ReviveManager::heroRevived(true);
    LifeManager::removeLife(LifeManager::getLife());
    Scenes::goTo<ScreenRevive>();
    for (int time = 0; time < 1900; time += 100) {  // it appears within the first second
        Frame::advanceFor(100);
        tap(Screen::fromCenter(150, 80));
    }
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 60);
    pass(static_cast<int>(ReviveManager::timeToRevive()));
    ASSERT_TRUE(shows("00m00s"));
    tap("btRevive");
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 60);
}

TEST_F(Revive, LetsGoOfAFingerOnAButton) {
    ZBCredits::setCredits(kCreditCoins, 60);
    for (const Point button : {Screen::fromCenter(150, 80), Screen::fromBottomLeft(28, 28)}) {
        Touches::press(0, button);
        while (!ReviveManager::isHeroAlive()) pass(1);
        Touches::release(0, button);
        Frame::advance();
        EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 60);
        EXPECT_FALSE(Scenes::overlay());
        die();
    }
}

TEST_F(Revive, WaitsForWhoReadsTheSettings) {
    tap("btSettings");
    pass(35);
    EXPECT_TRUE(ReviveManager::isHeroAlive());
    EXPECT_TRUE(isResting());
    pressBack();
    pass(4);
    EXPECT_FALSE(isResting());
}

TEST_F(Revive, HasNoTuneBesideItsLullaby) {
    tap("btSettings");
    pass(1);
    tap("btMusic");
    tap("btMusic");
    EXPECT_TRUE(ZBAudio::soundIsPlaying(kBGMTitle));
    pressBack();
    pass(1);
    EXPECT_FALSE(ZBAudio::soundIsPlaying(kBGMTitle));
}

TEST_F(Revive, HasItsLullabyAgainWhenTheSoundIsBack) {
    ASSERT_TRUE(ZBAudio::soundIsPlaying(kSFXReviveFairyLoop));
    tap("btSettings");
    pass(1);
    tap("btSound");
    tap("btSound");
    EXPECT_FALSE(ZBAudio::soundIsPlaying(kSFXReviveFairyLoop));
    pressBack();
    pass(1);
    EXPECT_TRUE(ZBAudio::soundIsPlaying(kSFXReviveFairyLoop));
}

// His time may come in the moment in which the screen opens.
TEST_F(Revive, LetsGoOfAHeroWhoLivesAlready) {
    ReviveManager::heroRevived(true);
    Scenes::goTo<ScreenRevive>();
    pass(4);
    EXPECT_FALSE(isResting());
    EXPECT_EQ(LifeManager::getLife(), 10);
}
