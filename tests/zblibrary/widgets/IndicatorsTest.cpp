#include "platform/Frame.h"
#include "support/RenderingTest.h"
#include "zblibrary/widgets/AnimatedLabel.h"
#include "zblibrary/widgets/DiscreteIndicator.h"
#include "zblibrary/widgets/LifeBar.h"
#include "zblibrary/widgets/PowerBar.h"

class IndicatorsTest : public RenderingTest {
protected:
    void SetUp() override {
        RenderingTest::SetUp();
        writePicture("red.png", {"rr"}, 10);  // 20 by 10
        writePicture("green.png", {"gg"}, 10);
        writePicture("blue.png", {"bb"}, 10);
        writePicture("mask.png", {"ww"}, 10);
    }
    void TearDown() override { stage.clear(); }

    // Returns `count` colours from left to right, 5 units apart: r, g, b, or a dot for others.
    std::string visibleColors(int count) {
        draw();
        std::string colors;
        for (int i = 0; i < count; ++i) {
            const std::string color = colorAt(93 + 5 * i, 100);
            colors += color == "900" ? 'r' : color == "090" ? 'g' : color == "009" ? 'b' : '.';
        }
        return colors;
    }

    std::string log;
};

TEST_F(IndicatorsTest, LifeBarFillsAndEmptiesOneImageAfterAnother) {
    auto& bar = stage.add<LifeBar>(
        {.fillImages = {{.image = "red.png"}, {.image = "green.png"}, {.image = "blue.png"}},
         .mask = "mask.png",
         .barValue = 10,
         .speed = 0.1,  // 200 ms for one full fill
         .position = {100, 100}});
    const struct {
        double value;
        const char* colors;
    } cases[] = {{0, "...."},  {5, "rr.."},  {10, "rrrr"}, {15, "ggrr"},
                 {25, "bbgg"}, {99, "bbbb"}, {-3, "...."}};
    for (const auto& each : cases) {
        bar.setValue(each.value);
        EXPECT_EQ(visibleColors(4), each.colors) << each.value;
    }
    bar.setValue(15, true, [this] { log += "full "; });
    Frame::advance(100);
    EXPECT_EQ(visibleColors(4), "rr..");
    Frame::advance(110);
    Frame::advance(90);
    EXPECT_EQ(log, "");
    Frame::advance(20);
    EXPECT_EQ(visibleColors(4), "ggrr");
    EXPECT_EQ(log, "full ");
    bar.setValue(0, true, [this] { log += "never "; });
    Frame::advance(50);
    bar.setValue(5, true);
    Frame::advanceFor(1000);
    EXPECT_EQ(visibleColors(4), "rr..");
    EXPECT_EQ(log, "full ");
}

TEST_F(IndicatorsTest, LifeBarJumpsToItsValueWhenAllTweensAreCancelled) {
    auto& bar = stage.add<LifeBar>({.fillImages = {{.image = "red.png"}, {.image = "green.png"}},
                                    .mask = "mask.png",
                                    .label = LifeBar::Label{.totalValue = 20},
                                    .barValue = 10,
                                    .speed = 0.1,
                                    .position = {100, 100}});
    bar.setValue(15, true, [this] { log += "full "; });
    Frame::advance(50);
    Tween::cancelAll();
    Frame::advanceFor(500);
    EXPECT_EQ(visibleColors(4), "ggrr");
    EXPECT_EQ(dynamic_cast<UpdatableText&>(*bar.children().back()).text(), "15/20");
    EXPECT_EQ(log, "full ");
}

// The bar is 20 by 10 units and half full. Then it is animated to a quarter in 100 ms.
TEST_F(IndicatorsTest, LifeBarSupportsAllAnimations) {
    using Animation = LifeBar::Animation;
    const struct {
        const char* description;
        Animation animation;
        Point orientation;
        double speed;
        const char* half;
        const char* quarter;
    } cases[] = {
        {"moves", Animation::kMove, {1, 0}, 0.05, "rr..", "r..."},
        {"moves from the right", Animation::kMove, {-1, 0}, 0.05, "..rr", "...r"},
        {"moves its mask", Animation::kMoveMask, {1, 0}, 0.05, "rr..", "r..."},
        {"grows", Animation::kScaleFill, {1, 0}, 0.0025, ".rr.", ".r.."},
        {"has a growing mask", Animation::kScaleMask, {1, 0}, 0.0025, ".rr.", ".r.."},
    };
    for (const auto& each : cases) {
        const char* mask = each.animation == Animation::kMove ? "" : "mask.png";  // kMove has a default mask
        auto& bar = stage.add<LifeBar>({.fillImages = {{.image = "red.png"}},
                                        .mask = mask,
                                        .barValue = 100,
                                        .initialValue = 50,
                                        .orientation = each.orientation,
                                        .speed = each.speed,
                                        .animation = each.animation,
                                        .position = {100, 100}});
        EXPECT_EQ(visibleColors(4), each.half) << each.description;
        bar.setValue(25, true, [this] { log += "there "; });
        Frame::advance(90);
        EXPECT_EQ(log, "") << each.description;
        Frame::advance(20);
        EXPECT_EQ(visibleColors(4), each.quarter) << each.description;
        EXPECT_EQ(std::exchange(log, ""), "there ") << each.description;
        stage.clear();
    }
}

TEST_F(IndicatorsTest, LifeBarStopsAnimatingAnOutdatedValue) {
    std::vector<Callback<void()>> arrivals;
    auto& bar = stage.add<LifeBar>(
        {.fillImages = {{.image = "red.png"}, {.image = "green.png"}},
         .barValue = 10,
         .animate = [&](LifeBar&, size_t, double, bool animated, const Callback<void()>& onArrived) {
             if (animated) arrivals.push_back(onArrived);
         }});
    bar.setValue(20, true);
    bar.setValue(15, true);
    arrivals.at(0)();  // too late: 15 has already replaced 20
    EXPECT_EQ(arrivals.size(), 2U);
    bar.remove();
    Frame::advance();
    arrivals.at(1)();
    EXPECT_EQ(arrivals.size(), 2U);
}

TEST_F(IndicatorsTest, LifeBarLabelCountsToTheNewValue) {
    auto& bar = stage.add<LifeBar>({.fillImages = {{.image = "red.png"}, {.image = "green.png"}},
                                    .label = LifeBar::Label{.totalValue = 20},
                                    .barValue = 10,
                                    .speed = 0.1});
    const auto label = [&] { return dynamic_cast<UpdatableText&>(*bar.children().back()).text(); };
    EXPECT_EQ(label(), "0/20");
    bar.setValue(15, true);  // the label counts for 200 ms: 30 units at 1.5 times the speed of the bar
    Frame::advance(100);
    EXPECT_EQ(label(), "9/20");  // the 6th of 10 steps: one every 20 ms, the first immediately
    Frame::advance(110);
    EXPECT_EQ(label(), "15/20");
}

TEST_F(IndicatorsTest, LifeBarLabelCountsWhileTheFillIsScaled) {
    auto& bar = stage.add<LifeBar>(
        {.fillImages = {{.image = "red.png"}},
         .label = LifeBar::Label{.totalValue = 100, .labelFormat = "%s/%s %%", .totalLabelFormat = "%.1f%%"},
         .barValue = 100,
         .speed = 0.0025,  // 400 ms for the full bar
         .animation = LifeBar::Animation::kScaleFill});
    const auto label = [&] { return dynamic_cast<UpdatableText&>(*bar.children().back()).text(); };
    EXPECT_EQ(label(), "0/100.0% %");
    bar.setValue(100, true);
    Frame::advance(100);
    EXPECT_NE(label(), "100/100.0% %");
    Frame::advance(300);
    EXPECT_EQ(label(), "100/100.0% %");
}

TEST_F(IndicatorsTest, PowerBarRunsItsPassesAndThenToTheValue) {
    auto& bar = stage.add<PowerBar>({.backgroundImage = {.image = "red.png", .position = {30, 0}},
                                     .markerImage = {.image = "green.png"},
                                     .speed = 0.1,
                                     .animationTimes = 2,
                                     .orientation = {1, 0}});  // the marker needs 200 ms for each pass
    bar.onEvent = [&](PowerBar::Phase phase) {
        log += "sprt"[static_cast<int>(phase)] + std::to_string(std::lround(bar.getValue())) + " ";
    };
    EXPECT_EQ(bar.getMarkerPositionForValue(0), (Point{20, 0}));
    bar.start();
    Frame::advance(50);
    EXPECT_NEAR(bar.getValue(), 25, 1e-6);
    Frame::advance(150);
    Frame::advance(100);
    EXPECT_NEAR(bar.getValue(), 50, 1e-6);
    bar.pause();
    Frame::advance(500);
    bar.resume();
    Frame::advance(110);
    EXPECT_EQ(log, "s0 p50 r50 t0 ");

    const struct {
        const char* description;
        Callback<void()> start;
        const char* expectedLog;
    } cases[] = {
        {"from its current position", [&] { bar.setValue(50), bar.start(1); }, "s50 t100 "},
        {"to a value after one pass", [&] { bar.startWithValue(70, 1); }, "s100 t70 "},
        {"to the beginning", [&] { bar.start(1, 0); }, "s70 t0 "},
        {"no passes", [&] { bar.start(2); }, "t0 s0 "},
        {"more passes than animationTimes", [&] { bar.startWithValue(70, 5); }, "s0 t0 "},
        {"reset while running", [&] { bar.start(1), bar.reset(); }, "s0 t100 "},
    };
    for (const auto& each : cases) {
        log.clear();
        int notifications = 0;
        const auto subscription = ZBNotification::listen(
            kPowerBar, [&](const PowerBarEvent& event) { notifications += &event.target == &bar; });
        each.start();
        Frame::advanceFor(1000);
        EXPECT_EQ(log, each.expectedLog) << each.description;
        EXPECT_EQ(notifications, 2) << each.description;
    }
}

TEST_F(IndicatorsTest, AnimatedLabelCallsBackOncePerPlay) {
    auto& label = stage.add<AnimatedLabel>({.label = "+5"});
    EXPECT_EQ(label.position(), Point(240, 160)) << "default position: the middle of the screen";
    label.play([this] { log += "gone "; });
    Frame::advance(250);
    EXPECT_NEAR(label.y, 155, 1e-6);
    label.stop();
    EXPECT_EQ(log, "gone ");
    Frame::advance(500);
    label.stop();
    EXPECT_EQ(log, "gone ");
    label.play([this] { log += "first "; });
    label.play([this] { log += "second "; });
    Frame::advanceFor(600);
    EXPECT_EQ(log, "gone first second ");
    label.play([this] { log += "never "; });
    label.remove();
    Frame::advanceFor(600);
    EXPECT_EQ(log, "gone first second ");
}

TEST_F(IndicatorsTest, DiscreteIndicatorFillsItsFirstMarks) {
    const DiscreteIndicator::Level mark{{.image = "red.png"}, {.image = "green.png"}};
    auto& level = stage.add<DiscreteIndicator>(
        {.levels = {mark, mark, mark}, .offset = {20, 0}, .position = {100, 100}});
    EXPECT_EQ(visibleColors(12), "ggggrrrrrrrr");
    level.setLevel(9);
    EXPECT_EQ(visibleColors(12), "gggggggggggg");
    level.setLevel(-1);
    EXPECT_EQ(visibleColors(12), "rrrrrrrrrrrr");
    level.setFull(1, true);
    EXPECT_EQ(visibleColors(12), "rrrrggggrrrr");
    EXPECT_THROW(level.setFull(3, true), std::out_of_range);

    const auto& wide = stage.add<DiscreteIndicator>({.levels = {mark, mark, mark, mark, mark}, .width = 100});
    EXPECT_EQ(wide.children()[1]->x, 25);
}
