#include "platform/Frame.h"
#include "support/AudioFixture.h"
#include "support/RenderingTest.h"
#include "zblibrary/widgets/LevelBar.h"

namespace {

struct LevelBars : RenderingTest {
    void SetUp() override {
        RenderingTest::SetUp();
        writePicture("bar.png", {"rr"}, 50);
        bar = std::make_unique<LevelBar>(
            LevelBar::Params{.style = {.background = {.image = "bar.png"}, .fill = {.image = "bar.png"}},
                             .minX = -100,
                             .maxX = 0});
    }
    std::string level() const { return static_cast<StyledText&>(*bar->children()[0]).text(); }
    double fill() const { return static_cast<Group&>(*bar->children()[2]).children()[0]->x; }

    std::unique_ptr<LevelBar> bar;
};

}  // namespace

TEST_F(LevelBars, FillUpAndBeginAnew) {
    EXPECT_EQ(level(), "LEVEL 01");
    bar->setPercentComplete({.percent = 40});
    std::string story;
    bar->levelUp({.level = 5, .onComplete = [&] {  // waits for the first
                      story += level();
                      bar->setPercentComplete({.percent = 20, .onComplete = [&] { story += " 20"; }});
                  }});
    bar->setPercentComplete({.percent = 30, .onComplete = [&] { story += " 30"; }});
    Frame::advance(480);
    EXPECT_NEAR(fill(), -60, 1e-6);
    Frame::advance(700);
    EXPECT_EQ(story, "");
    Frame::advance(30);
    Frame::advance(10);
    EXPECT_EQ(story, "LEVEL 05");
    EXPECT_NEAR(fill(), -100, 1e-6);
    Frame::advance(240);
    Frame::advance(120);
    EXPECT_EQ(story, "LEVEL 05 20 30");
    EXPECT_NEAR(fill(), -70, 1e-6);
}

TEST_F(LevelBars, EndAtWhatWasAskedForLast) {
    bar->setPercentComplete({.percent = 80, .onComplete = [] {}});
    bar->setPercentComplete({.percent = 30});
    Frame::advanceFor(1500);
    EXPECT_NEAR(fill(), -70, 1e-6);
}

TEST_F(LevelBars, StandStillWhileTheyFill) {
    const Node& frame = *bar->children()[1];
    const Rect place = frame.contentBounds();
    bar->levelUp({.level = 100});
    for (int i = 0; i < 60; ++i) {
        Frame::advance();
        ASSERT_EQ(frame.contentBounds(), place);
    }
    EXPECT_EQ(level(), "LEVEL 100");
}

TEST_F(LevelBars, AreFreeAgainWhenTheyAreStopped) {
    bar->setPercentComplete({.percent = 90});
    bar->setPercentComplete({.percent = 10});
    bar->stop();
    bar->setPercentComplete({.percent = 50, .notAnimated = true});
    Frame::advance(2000);
    EXPECT_NEAR(fill(), -50, 1e-6);
}

TEST_F(LevelBars, FallSilentWhenTheyLeaveTheScreen) {
    const AudioFixture sounds;
    bar->setPercentComplete({.percent = 90, .sound = {&sounds.tone}});
    EXPECT_EQ(AudioFixture::playingChannels(), 1);
    stage.insert(std::move(bar)).remove();
    EXPECT_EQ(AudioFixture::playingChannels(), 0);
}
