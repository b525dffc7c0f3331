/*
 * Interrupts popups, dialogs, overlays and loading screens 100 ms after they begin to move, and
 * checks that they still reach their end. Each test runs twice, since `GetParam` chooses between
 * pausing and cancelling all timers and tweens. The fixture makes a `Level` the current scene, and
 * the tests work on its popups or on the scenes and dialogs around it. Nothing in the tests
 * resumes what was paused, so an animation that depends on the game's timers or tweens would be
 * stuck.
 */
#include <gtest/gtest.h>

#include "platform/Application.h"
#include "platform/Device.h"
#include "platform/Dialog.h"
#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "support/Folders.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/screens/PopupGeneric.h"
#include "zblibrary/screens/ZBContentLoading.h"
#include "zblibrary/screens/ZBLoadingScreen.h"
#include "zblibrary/screens/ZBScreen.h"

namespace {

// The library must continue its own animations when a game pauses or cancels all timers and tweens.
class PausedGameTest : public testing::TestWithParam<bool> {
protected:
    struct Level : ZBScreen {
        using ZBScreen::popups;
        void onOverlayBegan() override { log += "began "; }
        void onOverlayEnded() override { log += "ended "; }
        std::string log;
    };
    struct Menu : Scene {
        void onEnter() override { hasEntered = true; }
        bool hasEntered = false;
    };

    PausedGameTest() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        Screen::setPixelSize({1136, 640});
        ZBBackKeyListeners::start();
        Scenes::goTo<Level>();
        Frame::advance();
    }
    // Paused timers and tweens, the device info and the current scene are shared by all tests, so
    // each is put back here for the next one.
    ~PausedGameTest() override {
        Timer::resumeAll();
        Tween::resumeAll();
        deviceInfo = {};
        Scenes::change([] { return std::make_unique<Scene>(); });
        Frame::advance();
        ZBBackKeyListeners::stop();
    }

    // The cast is unchecked, so this may be called only while a `Level` is the current scene, not
    // after the last test has gone on to `Menu`.
    static Level& level() { return static_cast<Level&>(*Scenes::current()); }
    static void pauseOrCancelAll() {
        const bool cancels = GetParam();
        cancels ? Timer::cancelAll() : Timer::pauseAll();
        cancels ? Tween::cancelAll() : Tween::pauseAll();
    }
    // Pauses or cancels everything after 100 ms, in the middle of an animation, and then continues for `ms`.
    static void advanceWithPause(double ms) {
        Frame::advanceFor(100);
        pauseOrCancelAll();
        Frame::advanceFor(ms);
    }
};

TEST_P(PausedGameTest, StillOpensAndClosesPopups) {
    level().popups.pushContentAndStart<PopupGeneric>({.title = "Pause", .buttons = {"Go on"}});
    advanceWithPause(600);
    // The back key must find the popup open, so this also checks the opening; the second
    // interruption then hits the closing.
    Application::handle({"back", false});
    advanceWithPause(600);
    EXPECT_TRUE(level().popups.isEmpty());
}

TEST_P(PausedGameTest, StillReceivesTheAnswerOfADialog) {
    int answer = 0;
    // The dialog is interrupted twice: as soon as it opens, and again 100 ms later.
    Dialog::setStyle({.onOpen = pauseOrCancelAll});
    Dialog::show({.title = "Quit?", .buttons = {"Yes"}, .onClose = [&](int button) { answer = button; }});
    advanceWithPause(600);
    // Search only the topmost child of each group: no other node may cover the button and block the touch.
    const Node* top = &Stage::dialogs();
    while (const auto* group = dynamic_cast<const Group*>(top)) {
        if (group->name == "Yes") break;
        top = group->children().back().get();
    }
    Touches::press(0, top->contentBounds().center());
    Touches::release(0, top->contentBounds().center());
    Frame::advance();
    EXPECT_EQ(answer, 1);
    Dialog::setStyle({});
}

TEST_P(PausedGameTest, StillShowsAndHidesOverlays) {
    constexpr Scenes::Transition kSlide{.effect = Scenes::Effect::kSlideUp, .time = 400};
    Scenes::showOverlay<Menu>(kSlide);
    // The slide takes 400 ms and is interrupted at 100. The 500 ms that follow are enough for the
    // remaining 300, so y must have arrived at 0.
    advanceWithPause(500);
    ASSERT_TRUE(Scenes::overlay());
    EXPECT_EQ(Scenes::overlay()->y, 0);
    EXPECT_TRUE(static_cast<Menu*>(Scenes::overlay())->hasEntered);
    Scenes::showOverlay<Menu>({});  // replaces the first menu
    Frame::advance();
    Scenes::hideOverlay(kSlide);
    advanceWithPause(500);
    EXPECT_FALSE(Scenes::overlay());
    // A single pair shows that replacing one menu with another doesn't uncover the level in
    // between.
    EXPECT_EQ(level().log, "began ended ");
}

TEST_P(PausedGameTest, StillFinishesLoadingScreens) {
    deviceInfo.system = "android";
    level().popups.pushContentAndStart<ZBContentLoading>({.loadingTime = 1000});
    // Together with the 100 ms before the interruption, 1100 ms pass, just more than the loading
    // time of 1000.
    advanceWithPause(1000);
    EXPECT_TRUE(level().popups.isEmpty());
    ZBLoadingScreen::gotoSceneWithLoading([] { return std::make_unique<Menu>(); }, {.loadTime = 1000});
    advanceWithPause(1000);
    EXPECT_TRUE(dynamic_cast<Menu*>(Scenes::current()));
}

// `false` pauses and `true` cancels.
INSTANTIATE_TEST_SUITE_P(PauseAllAndCancelAll, PausedGameTest, testing::Bool());

}  // namespace
