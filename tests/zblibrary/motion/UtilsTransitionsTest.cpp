#include <gtest/gtest.h>

#include <array>

#include "platform/Frame.h"
#include "platform/Shape.h"
#include "zblibrary/core/TimeLabel.h"
#include "zblibrary/motion/UtilsTransitions.h"

namespace {

struct Transitions : testing::Test {
    Group stage;
    Node& icon = stage.add<Rectangle>({.size = {10, 10}});
    UtilsTransitions::Tweens tweens;
    int completed = 0;
    Callback<void()> complete = [this] { ++completed; };
};

}  // namespace

TEST(TimeLabel, FormatsDurations) {
    const std::pair<double, const char*> cases[] = {
        {-5, "00:00"},      {0, "00:00"},       {59.9, "00:59"},       {3599, "59:59"},
        {3600, "01:00:00"}, {3725, "01:02:05"}, {360000, "100:00:00"}, {1 / 0.0, "--:--"}};
    for (const auto& [seconds, label] : cases) EXPECT_EQ(newTimeLabel(seconds), label);
}

TEST_F(Transitions, ScaleUpAndBack) {
    UtilsTransitions::pop(tweens, icon, "pop", {.onComplete = complete});
    Frame::advance(300);
    EXPECT_NEAR(icon.xScale, 1.2, 1e-9);
    Frame::advance(300);
    EXPECT_NEAR(icon.yScale, 1, 1e-9);
    EXPECT_EQ(completed, 1);

    // Another animation with the same name replaces the first one before it ends.
    UtilsTransitions::pop(tweens, icon, "pop", {.onComplete = complete});
    Frame::advance(100);
    UtilsTransitions::scaleLoop(tweens, icon, "pop", {.time = 100, .xScale = 2, .onComplete = complete});
    Frame::advance(1000);
    Frame::advance(1000);
    EXPECT_NEAR(icon.xScale, 2, 1e-9);
    EXPECT_EQ(completed, 2);

    icon.xScale = -1;
    UtilsTransitions::pop(tweens, icon, "pop", {.xScaleMax = -1.2, .xScale = -1});
    Frame::advance(300);
    EXPECT_NEAR(icon.xScale, -1.2, 1e-9);
    Frame::advance(300);
    EXPECT_NEAR(icon.xScale, -1, 1e-9) << "must still be mirrored";
}

TEST_F(Transitions, RotateAndFade) {
    UtilsTransitions::rotationLoop(tweens, icon, "turn",
                                   {.time = 1000, .rotation = 60, .loops = 1, .onComplete = complete});
    Frame::advance(1000);
    Frame::advance(250);
    EXPECT_NEAR(icon.rotation, 15, 1e-9) << "the second pass must start at 0";
    EXPECT_EQ(completed, 0);
    Frame::advance(750);
    EXPECT_EQ(icon.rotation, 60);
    EXPECT_EQ(completed, 1);

    icon.alpha = 0;
    UtilsTransitions::fadeInAndOut(tweens, icon, "fade",
                                   {.timeIn = 100, .timeOut = 200, .onComplete = complete});
    Frame::advance(100);
    EXPECT_EQ(icon.alpha, 1);
    Frame::advance(100);
    EXPECT_NEAR(icon.alpha, 0.5, 1e-9);
    Frame::advance(100);
    EXPECT_EQ(completed, 2);

    icon.alpha = 1;
    UtilsTransitions::scaleAndFade(tweens, icon, "fade", {.time = 100, .xScale = 3, .yScale = 2});
    Frame::advance(50);
    EXPECT_EQ((std::array{icon.xScale, icon.yScale, icon.alpha}), (std::array{2.0, 1.5, 0.5}));
}

TEST_F(Transitions, ShakeAroundARestPosition) {
    UtilsTransitions::shakeLoop(
        tweens, icon, "shake",
        {.rest = {50, 50}, .speed = 1, .intensity = 3, .loops = 4, .onComplete = complete});
    Frame::advance(200);
    for (int i = 0; i < 20 && completed == 0; ++i) {
        EXPECT_NEAR(icon.x, 50, 3);
        Frame::advance(10);
    }
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(icon.position(), (Point{50, 50}));
}
