/*
 * Puts the library's popups, dialogs, overlays and loading screens to the test in a game that
 * stops its timers and tweens 100 ms into each animation. `pass` does the stopping and lets more
 * time go by; then a test looks at the final state, such as an empty popup stack or the next
 * scene. The parameter decides whether `rest` pauses or cancels, so each test covers both. Shared
 * state that a test changes is put back by the destructor or at the end of the test.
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

// A game pauses or cancels all timers and tweens, just when something of the library's is on its way.
class RestingGame : public testing::TestWithParam<bool> {
protected:
    struct Level : ZBScreen {
        using ZBScreen::popups;
        void onOverlayBegan() override { covered += "began "; }
        // The tests compare the whole text, so a missing call, an extra one or a wrong order would
        // show.
        void onOverlayEnded() override { covered += "ended "; }
        std::string covered;
    };
    struct Menu : Scene {
        void onEnter() override { hasEntered = true; }
        bool hasEntered = false;
    };

    RestingGame() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        Screen::setPixelSize({1136, 640});
        ZBBackKeyListeners::start();
        Scenes::goTo<Level>();
        Frame::advance();
    }
    // The tests never resume anything themselves. The empty scene replaces the `Level` before the
    // back key listeners stop, in the reverse order of the constructor.
    ~RestingGame() override {
        Timer::resumeAll();
        Tween::resumeAll();
        deviceInfo = {};
        Scenes::change([] { return std::make_unique<Scene>(); });
        Frame::advance();
        ZBBackKeyListeners::stop();
    }

    // Valid only as long as the `Level` is the current scene, because the cast checks nothing.
    static Level& level() { return static_cast<Level&>(*Scenes::current()); }
    static void rest() {
        const bool endsAll = GetParam();
        endsAll ? Timer::cancelAll() : Timer::pauseAll();
        endsAll ? Tween::cancelAll() : Tween::pauseAll();
    }
    // The game rests in the middle of it.
    static void pass(double ms) {
        Frame::advanceFor(100);
        rest();
        Frame::advanceFor(ms);
    }
};

TEST_P(RestingGame, OpensAndClosesItsPauseMenu) {
    level().popups.pushContentAndStart<PopupGeneric>({.title = "Pause", .buttons = {"Go on"}});
    pass(600);
    Application::handle({"back", false});
    pass(600);
    EXPECT_TRUE(level().popups.isEmpty());
}

TEST_P(RestingGame, HearsTheAnswerToAQuestion) {
    int answer = 0;
    // With this, everything already stops while the dialog is opening, before `pass` does it a
    // second time.
    Dialog::setStyle({.onOpen = rest});
    Dialog::show({.title = "Quit?", .buttons = {"Yes"}, .onClose = [&](int button) { answer = button; }});
    pass(600);
    // The loop follows the topmost child down from group to group. If a node were left above the
    // dialog, the touch would go to that node and `answer` would stay 0.
    const Node* top = &Stage::dialogs();  // its button, unless something still keeps the touches
    while (const auto* group = dynamic_cast<const Group*>(top)) {
        if (group->name == "Yes") break;
        top = group->children().back().get();
    }
    Touches::press(0, top->contentBounds().center());
    Touches::release(0, top->contentBounds().center());
    Frame::advance();
    EXPECT_EQ(answer, 1);
    // The style applies to later dialogs too, so it must not keep calling `rest` after this test.
    Dialog::setStyle({});
}

TEST_P(RestingGame, IsCoveredAndUncovered) {
    constexpr Scenes::Transition kSlide{.effect = Scenes::Effect::kSlideUp, .time = 400};
    Scenes::showOverlay<Menu>(kSlide);
    // Of the slide's 400 ms, 300 are left when everything stops, and 500 follow.
    pass(500);
    ASSERT_TRUE(Scenes::overlay());
    EXPECT_EQ(Scenes::overlay()->y, 0);
    EXPECT_TRUE(static_cast<Menu*>(Scenes::overlay())->hasEntered);
    Scenes::showOverlay<Menu>({});  // from one menu to the next
    Frame::advance();
    // The second menu came without a transition, so this slide moves a different overlay from the
    // first one.
    Scenes::hideOverlay(kSlide);
    pass(500);
    EXPECT_FALSE(Scenes::overlay());
    EXPECT_EQ(level().covered, "began ended ");
}

TEST_P(RestingGame, LeadsOnFromALoadingScreen) {
    deviceInfo.system = "android";
    level().popups.pushContentAndStart<ZBContentLoading>({.loadingTime = 1000});
    pass(1000);
    EXPECT_TRUE(level().popups.isEmpty());
    ZBLoadingScreen::gotoSceneWithLoading([] { return std::make_unique<Menu>(); }, {.loadTime = 1000});
    pass(1000);
    // The cast gives null if the loading screen is still the current scene.
    EXPECT_TRUE(dynamic_cast<Menu*>(Scenes::current()));
}

INSTANTIATE_TEST_SUITE_P(PausesAndEnds, RestingGame, testing::Bool());

}  // namespace
