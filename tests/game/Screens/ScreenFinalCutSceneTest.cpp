#include "game/Configs/SettingKeys.h"
#include "game/Screens/ScreenFinalCutScene/ScreenFinalCutScene.h"
#include "game/Screens/ScreenHome/ScreenHome.h"
#include "support/ScreenTest.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {
using FinalCutScene = ScreenTest;
}

TEST_F(FinalCutScene, MarksTheGameAsFinishedAtOnceAndReturnsToTheTitle) {
    Scenes::goTo<ScreenFinalCutScene>();
    Frame::advanceFor(3000);
    EXPECT_TRUE(ZBSettings::read<bool>(kSettingGameFinished));
    pressBack();
    Frame::advanceFor(20'000);
    ASSERT_TRUE(isAt<ScreenFinalCutScene>()) << "the popup waits for a tap";
    EXPECT_EQ(ZBSettings::read<std::string>(kSettingTutorialState), "kTutorialManagerStep62");
    pressBack();
    Frame::advanceFor(1000);
    EXPECT_TRUE(isAt<ScreenHome>());
}
