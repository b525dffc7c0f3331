#include "platform/Frame.h"
#include "support/AudioFixture.h"
#include "support/RenderingTest.h"
#include "zblibrary/widgets/LevelBar.h"

namespace {

struct LevelBarTest : RenderingTest {
    void SetUp() override {
        RenderingTest::SetUp();
        writePicture("bar.png", {"rr"}, 50);
        bar = std::make_unique<LevelBar>(
            LevelBar::Params{.style = {.background = {.image = "bar.png"}, .fill = {.image = "bar.png"}},
                             .minX = -100,
                             .maxX = 0});
    }
    std::string level() const { return static_cast<StyledText&>(*bar->children()[0]).text(); }
    double fillX() const { return static_cast<Group&>(*bar->children()[2]).children()[0]->x; }

    std::unique_ptr<LevelBar> bar;
};

}  // namespace

TEST_F(LevelBarTest, QueuesRequestsBehindThoseOfItsCallbacks) {
    EXPECT_EQ(level(), "LEVEL 01");
    bar->setPercentComplete({.percent = 40});
    std::string log;
    bar->levelUp({.level = 5, .onComplete = [&] {  // queued until 40 % is reached
                      log += level();
                      bar->setPercentComplete({.percent = 20, .onComplete = [&] { log += " 20"; }});
                  }});
    bar->setPercentComplete({.percent = 30, .onComplete = [&] { log += " 30"; }});
    Frame::advance(480);
    EXPECT_NEAR(fillX(), -60, 1e-6);
    Frame::advance(700);
    EXPECT_EQ(log, "");
    Frame::advance(30);
    Frame::advance(10);
    EXPECT_EQ(log, "LEVEL 05");
    EXPECT_NEAR(fillX(), -100, 1e-6);
    Frame::advance(240);
    Frame::advance(120);
    EXPECT_EQ(log, "LEVEL 05 20 30");
    EXPECT_NEAR(fillX(), -70, 1e-6);
}

TEST_F(LevelBarTest, EndsAtTheLastRequestedPercentage) {
    bar->setPercentComplete({.percent = 80, .onComplete = [] {}});
    bar->setPercentComplete({.percent = 30});
    Frame::advanceFor(1500);
    EXPECT_NEAR(fillX(), -70, 1e-6);
}

TEST_F(LevelBarTest, KeepsItsFrameInPlaceWhenTheLabelGrows) {
    const Node& frame = *bar->children()[1];
    const Rect bounds = frame.contentBounds();
    bar->levelUp({.level = 100});
    for (int i = 0; i < 60; ++i) {
        Frame::advance();
        ASSERT_EQ(frame.contentBounds(), bounds);
    }
    EXPECT_EQ(level(), "LEVEL 100");
}

TEST_F(LevelBarTest, AcceptsNewRequestsAfterStop) {
    bar->setPercentComplete({.percent = 90});
    bar->setPercentComplete({.percent = 10});
    bar->stop();
    bar->setPercentComplete({.percent = 50, .notAnimated = true});
    Frame::advance(2000);
    EXPECT_NEAR(fillX(), -50, 1e-6);
}

TEST_F(LevelBarTest, StopsItsSoundsWhenItIsRemoved) {
    const AudioFixture sounds;
    bar->setPercentComplete({.percent = 90, .sound = {&sounds.tone}});
    EXPECT_EQ(AudioFixture::playingChannels(), 1);
    stage.insert(std::move(bar)).remove();
    EXPECT_EQ(AudioFixture::playingChannels(), 0);
}
