#include <gtest/gtest.h>

#include "platform/Device.h"
#include "platform/Frame.h"
#include "platform/Stage.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/life/ZBContentLoading.h"
#include "zblibrary/life/ZBContentStack.h"
#include "zblibrary/life/ZBLoadingScreen.h"

namespace {

class Title : public Scene {};

class LoadingScreen : public testing::Test {
protected:
    ~LoadingScreen() override {
        ZBLoadingScreen::hideLoadingScreen();
        Scenes::change([] { return std::make_unique<Scene>(); });
        Frame::advance();
        deviceInfo = {};
    }
    static void gotoTitle() {
        ZBLoadingScreen::gotoSceneWithLoading([] { return std::make_unique<Title>(); });
    }
    static bool isTitleShown() { return dynamic_cast<Title*>(Scenes::current()); }

    const TemporaryFolder resources{Files::Folder::kResources};
};

}  // namespace

TEST_F(LoadingScreen, IsSkippedOnADesktop) {
    gotoTitle();
    EXPECT_TRUE(Stage::top().children().empty());
    Frame::advance();
    EXPECT_TRUE(isTitleShown());
}

TEST_F(LoadingScreen, LeadsToTheSceneWhenItsBarIsFull) {
    deviceInfo.system = "android";
    gotoTitle();
    Frame::advanceFor(4900);
    EXPECT_FALSE(isTitleShown());
    EXPECT_FALSE(Stage::top().children().empty());
    Frame::advanceFor(200);
    EXPECT_TRUE(isTitleShown());
    EXPECT_TRUE(Stage::top().children().empty());
}

TEST_F(LoadingScreen, LeadsNowhereWhenItIsHiddenOrReplaced) {
    deviceInfo.system = "android";
    gotoTitle();
    Frame::advanceFor(1000);
    ZBLoadingScreen::showLoadingScreen();
    EXPECT_EQ(Stage::top().children().size(), 1u);
    Frame::advanceFor(10000);
    EXPECT_EQ(Stage::top().children().size(), 1u);
    ZBLoadingScreen::hideLoadingScreen();
    EXPECT_TRUE(Stage::top().children().empty());
    EXPECT_FALSE(isTitleShown());
}

TEST_F(LoadingScreen, ComesBeforeAContentToo) {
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
