#include "platform/Frame.h"
#include "platform/Shape.h"
#include "support/RenderingTest.h"
#include "zblibrary/widgets/LoadingBar.h"

namespace {

class LoadingBarTest : public RenderingTest {
protected:
    void SetUp() override {
        RenderingTest::SetUp();
        writePicture("fill.png", {"rr"}, 50);  // 100 by 50
    }

    // Returns the fill image of a bar that has no other images.
    static const Node& fillOf(const LoadingBar& bar) {
        const auto inside = [](const Node& node) -> const Node& {
            return *static_cast<const Group&>(node).children().front();
        };
        return inside(inside(inside(bar)));
    }

    LoadingBar::Fill fill{.image = {.image = "fill.png"}};
};

}  // namespace

TEST_F(LoadingBarTest, MovesOrScalesItsFillToTheValue) {
    using Animation = LoadingBar::Animation;
    const struct {
        Animation animation;
        Point orientation;
        double min, max, value;
        double x, xScale;
    } cases[] = {
        {Animation::kMove, {1, 0}, 0, 100, 0, -100, 1},   {Animation::kMove, {1, 0}, 0, 100, 50, -50, 1},
        {Animation::kMove, {1, 0}, 0, 100, 100, 0, 1},    {Animation::kMove, {-1, 0}, 0, 100, 25, 75, 1},
        {Animation::kScale, {1, 0}, -30, 0, -15, 0, 0.5}, {Animation::kScale, {-1, 0}, 0, 100, 0, 0, 1},
        {Animation::kScale, {1, 0}, 7, 7, 7, 0, 0},       {Animation::kMove, {1, 0}, 0, 100, -60, -100, 1},
    };
    for (const auto& each : cases) {
        fill.animation = each.animation;
        fill.minScale = {0, 0};
        const LoadingBar bar({.minValue = each.min,
                              .maxValue = each.max,
                              .initialValue = each.value,
                              .fillImages = {fill},
                              .orientation = each.orientation});
        EXPECT_NEAR(fillOf(bar).x, each.x, 1e-9);
        EXPECT_NEAR(fillOf(bar).xScale, each.xScale, 1e-9);
    }
}

TEST_F(LoadingBarTest, AnimatesToTheValueAndCallsBack) {
    LoadingBar bar({.fillImages = {fill}, .speed = 0.05});
    std::string log;
    bar.setValue(100, true, [&] { log += "full "; });
    Frame::advance(1000);
    EXPECT_NEAR(fillOf(bar).x, -50, 1e-6);
    bar.pause();
    Frame::advance(1000);
    bar.resume();
    Frame::advance(990);
    EXPECT_EQ(log, "");
    Frame::advance(20);
    EXPECT_EQ(log, "full ");

    // 80 replaces 0 during the animation, but the callbacks of both values are called.
    bar.setValue(0, true, [&] { log += "empty "; });
    Frame::advance(500);
    bar.setValue(80, true, [&] { log += "most "; });
    Frame::advance(3000);
    EXPECT_EQ(log, "full empty most ");
    EXPECT_NEAR(fillOf(bar).x, -20, 1e-6);

    bar.setValue(0, true, [&] { log += "never"; });
    Frame::advance(200);
    bar.stop();
    Frame::advance(3000);
    EXPECT_EQ(log, "full empty most ");
    EXPECT_NEAR(fillOf(bar).x, -30, 1e-6);

    LoadingBar narrow({.minValue = 7, .maxValue = 7, .fillImages = {fill}});
    narrow.setValue(9, true, [&] { log += "at once"; });
    EXPECT_EQ(log, "full empty most at once");
}

TEST_F(LoadingBarTest, KeepsTheValueThatTheCallbackOfAReplacedValueSets) {
    LoadingBar bar({.fillImages = {fill, fill}});
    bool hasArrived = false;
    bar.setValue(50, true, [&] { bar.setValue(80, true, [&] { hasArrived = true; }); });
    bar.setValue(20, true);
    Frame::advanceFor(500);
    EXPECT_TRUE(hasArrived);
    EXPECT_EQ(bar.value(), 80);
    EXPECT_NEAR(fillOf(bar).x, -20, 1e-6);
}

TEST_F(LoadingBarTest, SupportsCustomAnimations) {
    fill.animate = [](LoadingBar&, Node& image, double fraction, bool, const Callback<void()>& onArrived) {
        image.alpha = fraction;
        onArrived();
    };
    LoadingBar bar({.fillImages = {fill}});
    bool hasArrived = false;
    bar.setValue(25, true, [&] { hasArrived = true; });
    EXPECT_TRUE(hasArrived);
    EXPECT_EQ(fillOf(bar).alpha, 0.25);
    EXPECT_EQ(bar.percent(), 0.25);
}

TEST_F(LoadingBarTest, SupportsCustomFillNodes) {
    fill.newImage = [] { return std::make_unique<Rectangle>(Rectangle::Params{.size = {40, 10}}); };
    const LoadingBar bar({.initialValue = 25, .fillImages = {fill}});
    EXPECT_EQ(fillOf(bar).contentBounds().right(), bar.x - 10);
}

TEST_F(LoadingBarTest, DoesNotRecurseWhenTwoCallbacksKeepSettingValues) {
    LoadingBar bar({.fillImages = {fill}});
    int calls = 0;
    const std::function<void()> pulse = [&] {
        if (++calls < 1000) bar.setValue(bar.value() > 50 ? 0 : 100, true, pulse);
    };
    pulse();
    Frame::advanceFor(100);
    pulse();
    EXPECT_LT(calls, 10);
}
