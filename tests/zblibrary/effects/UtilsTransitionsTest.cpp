#include <gtest/gtest.h>

#include "platform/Frame.h"
#include "platform/Shape.h"
#include "zblibrary/core/TimeLabel.h"
#include "zblibrary/effects/UtilsTransitions.h"

namespace {

struct Movements : testing::Test {
    Group stage;
    Node& icon = stage.add<Rectangle>({.size = {10, 10}});
    UtilsTransitions::Owner tweens;
    int completed = 0;
    std::function<void()> complete = [this] { ++completed; };
};

}  // namespace

TEST(Utils, WriteDurationsLikeAClock) {
    const std::pair<double, const char*> cases[] = {{0, "00:00"},       {59.9, "00:59"},
                                                    {3599, "59:59"},    {3600, "01:00:00"},
                                                    {3725, "01:02:05"}, {360000, "100:00:00"}};
    for (const auto& [seconds, label] : cases) EXPECT_EQ(newTimeLabel(seconds), label);
}

TEST_F(Movements, PopAndReturn) {
    UtilsTransitions::pop(tweens, icon, "pop", {.onComplete = complete});
    Frame::advance(300);
    EXPECT_NEAR(icon.xScale, 1.2, 1e-9);
    Frame::advance(300);
    EXPECT_NEAR(icon.yScale, 1, 1e-9);
    EXPECT_EQ(completed, 1);

    // The second takes the place of the first in the middle of its way.
    UtilsTransitions::pop(tweens, icon, "pop", {.onComplete = complete});
    Frame::advance(100);
    UtilsTransitions::scaleLoop(tweens, icon, "pop", {.time = 100, .scale = 2, .onComplete = complete});
    Frame::advance(1000);
    Frame::advance(1000);
    EXPECT_NEAR(icon.xScale, 2, 1e-9);
    EXPECT_EQ(completed, 2);
}

TEST_F(Movements, ShakeAroundTheirRest) {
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
