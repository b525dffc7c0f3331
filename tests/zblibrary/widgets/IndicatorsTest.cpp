#include "platform/Frame.h"
#include "support/Drawn.h"
#include "zblibrary/widgets/AnimatedLabel.h"
#include "zblibrary/widgets/DiscreteIndicator.h"
#include "zblibrary/widgets/LifeBar.h"
#include "zblibrary/widgets/PowerBar.h"

class Indicators : public Drawn {
protected:
    void SetUp() override {
        Drawn::SetUp();
        writePicture("red.png", {"rr"}, 10);  // 20 by 10
        writePicture("green.png", {"gg"}, 10);
        writePicture("blue.png", {"bb"}, 10);
        writePicture("mask.png", {"ww"}, 10);
    }
    void TearDown() override { stage.clear(); }

    // The colours from left to right, 5 units apart: of what fits there.
    std::string look(int count) {
        draw();
        std::string seen;
        for (int i = 0; i < count; ++i) {
            const std::string color = at(93 + 5 * i, 100);
            seen += color == "900" ? 'r' : color == "090" ? 'g' : color == "009" ? 'b' : '.';
        }
        return seen;
    }

    std::string heard;
};

TEST_F(Indicators, ALifeFillsAndEmptiesBarAfterBar) {
    auto& bar = stage.add<LifeBar>({.fillImages = {{.image = {.image = "red.png"}},
                                                   {.image = {.image = "green.png"}},
                                                   {.image = {.image = "blue.png"}}},
                                    .mask = "mask.png",
                                    .barValue = 10,
                                    .speed = 0.1,  // 200 ms for a whole bar
                                    .position = {100, 100}});
    const struct {
        double value;
        const char* seen;
    } cases[] = {{0, "...."},  {5, "rr.."},  {10, "rrrr"}, {15, "ggrr"},
                 {25, "bbgg"}, {99, "bbbb"}, {-3, "...."}};
    for (const auto& each : cases) {
        bar.setValue(each.value);
        EXPECT_EQ(look(4), each.seen) << each.value;
    }
    bar.setValue(15, true, [this] { heard += "full "; });
    Frame::advance(100);
    EXPECT_EQ(look(4), "rr..");
    Frame::advance(110);
    Frame::advance(90);
    EXPECT_EQ(heard, "");
    Frame::advance(20);
    EXPECT_EQ(look(4), "ggrr");
    EXPECT_EQ(heard, "full ");
    bar.setValue(0, true, [this] { heard += "never "; });
    Frame::advance(50);
    bar.setValue(5, true);
    Frame::advanceFor(1000);
    EXPECT_EQ(look(4), "rr..");
    EXPECT_EQ(heard, "full ");
}

TEST_F(Indicators, APowerBarRunsItsWaysAndThenToTheValue) {
    auto& bar = stage.add<PowerBar>({.backgroundImage = {.image = "red.png"},
                                     .markerImage = {.image = "green.png"},
                                     .speed = 0.1,
                                     .animationTimes = 2,
                                     .orientation = {1, 0}});  // 200 ms for each way
    bar.onEvent = [&](PowerBar::Phase phase) {
        heard += "sprt"[static_cast<int>(phase)] + std::to_string(std::lround(bar.getValue())) + " ";
    };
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
    EXPECT_EQ(heard, "s0 p50 r50 t0 ");
    heard.clear();
    bar.startWithValue(70, 1);
    Frame::advanceFor(500);
    EXPECT_EQ(heard, "s0 t70 ");
}

TEST_F(Indicators, ALabelRisesOnceAndTells) {
    auto& label = stage.add<AnimatedLabel>({.label = "+5", .position = {100, 100}});
    label.play([this] { heard += "gone "; });
    Frame::advance(250);
    EXPECT_NEAR(label.y, 95, 1e-6);
    label.stop();
    EXPECT_EQ(heard, "gone ");
    Frame::advance(500);
    label.stop();
    EXPECT_EQ(heard, "gone ");
}

TEST_F(Indicators, ALevelShowsItsFirstMarksFull) {
    const DiscreteIndicator::Level mark{{.image = "red.png"}, {.image = "green.png"}};
    auto& level = stage.add<DiscreteIndicator>(
        {.levels = {mark, mark, mark}, .offset = {20, 0}, .position = {100, 100}});
    EXPECT_EQ(look(12), "ggggrrrrrrrr");
    level.setLevel(9);
    EXPECT_EQ(look(12), "gggggggggggg");
    level.setLevel(-1);
    EXPECT_EQ(look(12), "rrrrrrrrrrrr");
}
