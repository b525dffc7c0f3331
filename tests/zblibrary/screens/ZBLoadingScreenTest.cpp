#include <gtest/gtest.h>

#include "platform/Application.h"
#include "platform/Device.h"
#include "platform/Frame.h"
#include "platform/PictureFile.h"
#include "platform/Screen.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "platform/Texture.h"
#include "platform/Touch.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/screens/ZBContentLoading.h"
#include "zblibrary/screens/ZBContentStack.h"
#include "zblibrary/screens/ZBLoadingScreen.h"

namespace {

struct Title : Scene {
    static constexpr const char* kPictures[] = {"title.png"};
};

class ZBLoadingScreenTest : public testing::Test {
protected:
    ZBLoadingScreenTest() { ZBBackKeyListeners::start(); }
    ~ZBLoadingScreenTest() override {
        ZBLoadingScreen::hideLoadingScreen();
        Scenes::change([] { return std::make_unique<Scene>(); });
        Frame::advance();
        ZBBackKeyListeners::stop();
        deviceInfo = {};
    }
    static void gotoTitle() {
        ZBLoadingScreen::gotoSceneWithLoading([] { return std::make_unique<Title>(); });
    }
    static bool isTitleShown() { return dynamic_cast<Title*>(Scenes::current()); }

    const TemporaryFolder resources{Files::Folder::kResources};
};

}  // namespace

TEST_F(ZBLoadingScreenTest, IsSkippedOnADesktop) {
    gotoTitle();
    EXPECT_TRUE(Stage::top().children().empty());
    Frame::advance();
    EXPECT_TRUE(isTitleShown());
}

TEST_F(ZBLoadingScreenTest, ChangesTheSceneWhenItsBarIsFull) {
    const auto file = resources.path() / "title.png";
    std::string whyNot;
    ASSERT_TRUE(PictureFile::write(file, {8, 8, std::vector<std::uint8_t>(8 * 8 * 4)}, whyNot));
    deviceInfo.system = "android";
    gotoTitle();
    Texture::load("title.png")->size();  // waits until the image is loaded
    std::filesystem::remove(file);
    Frame::advanceFor(4900);
    EXPECT_EQ(Texture::load("title.png")->size(), (Size{8, 8})) << "from the preloaded texture";
    EXPECT_FALSE(isTitleShown());
    EXPECT_FALSE(Stage::top().children().empty());
    Frame::advanceFor(200);
    EXPECT_TRUE(isTitleShown());
    EXPECT_TRUE(Stage::top().children().empty());
}

TEST_F(ZBLoadingScreenTest, BlocksTheBackKeyOfTheScreenBelow) {
    int log = 0;
    const auto subscription = ZBBackKeyListeners::insertBackKeyListener([&] { ++log; });
    ZBLoadingScreen::showLoadingScreen();
    EXPECT_TRUE(Application::handle({"back", false}));
    EXPECT_EQ(log, 0);
    ZBLoadingScreen::hideLoadingScreen();
    Frame::advance();
    Application::handle({"back", false});
    EXPECT_EQ(log, 1);
}

TEST_F(ZBLoadingScreenTest, DoesNotChangeTheSceneAfterItWasHiddenOrReplaced) {
    deviceInfo.system = "android";
    gotoTitle();
    Frame::advanceFor(1000);
    ZBLoadingScreen::showLoadingScreen();
    EXPECT_EQ(Stage::top().children().size(), 1u);
    Frame::advanceFor(10000);
    EXPECT_EQ(Stage::top().children().size(), 1u);
    ZBLoadingScreen::gotoSceneWithLoading({});  // without a target
    Frame::advanceFor(10000);
    EXPECT_EQ(Stage::top().children().size(), 1u);
    ZBLoadingScreen::hideLoadingScreen();
    EXPECT_TRUE(Stage::top().children().empty());
    EXPECT_FALSE(isTitleShown());
}

TEST_F(ZBLoadingScreenTest, CanPrecedeAContent) {
    auto& stack = Stage::scenes().add<ZBContentStack>();
    stack.start();
    stack.pushContentAndStartWithLoading<ZBContent>();
    Frame::advanceFor(4900);
    EXPECT_NE(dynamic_cast<ZBContentLoading*>(stack.peekContent()), nullptr);
    Frame::advanceFor(200);
    EXPECT_EQ(dynamic_cast<ZBContentLoading*>(stack.peekContent()), nullptr);
    EXPECT_EQ(stack.getIndexOfContent(*stack.peekContent()), 1);
    stack.remove();
}

TEST_F(ZBLoadingScreenTest, CoversAPortraitScreenAndItsButtons) {
    const ZBLoadingScreen::Params fromAStylesheet;
    Screen::configure({320, 480});
    Screen::setPixelSize({640, 960});
    int touches = 0;
    auto& button = Stage::scenes().add<Rectangle>({.size = {320, 480}});
    button.moveTo({160, 240});
    button.onTouch = [&](const Touch&) { return ++touches > 0; };
    ZBLoadingScreen::showLoadingScreen(fromAStylesheet);
    const auto& cover = static_cast<const Group&>(*Stage::top().children().back());
    EXPECT_EQ(cover.children().back()->position(), (Point{160, 340}));
    Touches::press(0, {160, 240});
    Touches::release(0, {160, 240});
    EXPECT_EQ(touches, 0);
    ZBLoadingScreen::hideLoadingScreen();
    Touches::press(0, {160, 240});
    Touches::release(0, {160, 240});
    EXPECT_GT(touches, 0);
    button.remove();
    Screen::configure({480, 320});
    Screen::setPixelSize({960, 640});
}
