/*
 * Checks the settings both as an overlay on a running game and as a screen of their own, which
 * decides where the back key leads. It also covers the reset of the game, the saving of the
 * switches and the handling of touches on them. Tests that check saving restart the game before
 * they read a value, so that it must come from storage.
 */
#include "game/Configs/SettingKeys.h"
#include "game/Screens/ScreenHome/ScreenHome.h"
#include "game/Screens/ScreenSettings/ScreenSettings.h"
#include "support/ScreenTest.h"
#include "zblibrary/device/ZBLocalNotifications.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

// An empty scene that takes the place of the game below the overlay.
class AnyScreen : public Scene {};

class Settings : public ScreenTest {
protected:
    static void openOverGame() {
        Scenes::goTo<AnyScreen>();
        Frame::advance();
        Scenes::showOverlay<ScreenSettings>({}, ScreenSettings::Params{.inGame = true});
        Frame::advanceFor(500);
    }
    static void answerReset(std::string_view button) {
        tap("Delete game data");
        Frame::advanceFor(700);
        tap(button);
        Frame::advanceFor(700);
    }
};

}  // namespace

TEST_F(Settings, ReturnToTheScreenThatOpenedThem) {
    openOverGame();
    pressBack();
    Frame::advanceFor(1000);
    EXPECT_FALSE(Scenes::overlay());
    EXPECT_TRUE(isAt<AnyScreen>());

    // Without a scene below, the back key leads to the home screen.
    Scenes::goTo<ScreenSettings>();
    Frame::advanceFor(500);
    EXPECT_FALSE(shows("Back to Game"));
    pressBack();
    Frame::advanceFor(1000);
    EXPECT_TRUE(isAt<ScreenHome>());
}

TEST_F(Settings, ResetTheGameOnlyAfterConfirmation) {
    ZBSettings::write(kSettingGameFinished, true);
    openOverGame();
    // "No" must keep both the saved data and the way back to the game.
    answerReset("No");
    EXPECT_TRUE(ZBSettings::read<bool>(kSettingGameFinished));
    EXPECT_TRUE(shows("Back to Game"));
    answerReset("Yes");
    EXPECT_FALSE(ZBSettings::read<bool>(kSettingGameFinished));
    EXPECT_FALSE(shows("Back to Game"));
    pressBack();  // must not lead back to the deleted game
    Frame::advanceFor(1000);
    EXPECT_TRUE(isAt<ScreenHome>());
}

TEST_F(Settings, SaveEachSwitch) {
    for (const auto& [name, isOn] :
         {std::pair{"btMusic", &ZBAudio::getEnableBgm},
          {"Sound", &ZBAudio::getEnableSfx},  // a tap on the label works, too
          {"btNotifications", &ZBLocalNotifications::getEnableLocalNotifications}}) {
        // Each switch starts on, so the first tap turns it off and the second, after a restart, on
        // again.
        for (const bool expected : {false, true}) {
            Scenes::goTo<ScreenSettings>();
            Frame::advanceFor(500);
            tap(name);
            restart();
            EXPECT_EQ(isOn(), expected) << name;
        }
    }
}

TEST_F(Settings, IgnoreATouchThatBeganOutsideASwitch) {
    Scenes::goTo<ScreenSettings>();
    Frame::advanceFor(500);
    const Point sound = positionOf("Sound");
    // The touch begins away from the switch and only ends on it.
    Touches::press(0, {240, 5});
    Touches::move(0, sound);
    Touches::release(0, sound);
    EXPECT_TRUE(ZBAudio::getEnableSfx());
    tap(sound);
    EXPECT_FALSE(ZBAudio::getEnableSfx());
}
