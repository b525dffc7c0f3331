#include "platform/Frame.h"
#include "platform/Shape.h"
#include "support/RenderingTest.h"
#include "zblibrary/effects/ColorTransition.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/widgets/ButtonWidget.h"

class ColorTransitions : public RenderingTest {
protected:
    ~ColorTransitions() override { stage.clear(); }

    const Color red{1, 0, 0};
    const Color blue{0, 0, 1};
};

TEST_F(ColorTransitions, InterpolateColorAndAlpha) {
    auto& node = stage.add<Rectangle>({.size = {20, 20}, .fill = Color{0, 0, 0, 0.3f}, .position = {50, 50}});
    const struct {
        const char* what;
        FillColor from, to;
        float alpha;  // half-way
    } cases[] = {
        {"alpha only in the second colour", {1, 0, 0, {}}, {0, 0, 1, 1}, 0.3f},
        {"alpha only in the first colour", {1, 0, 0, 0.8f}, {0, 0, 1, {}}, 0.8f},
        {"alpha in both colours", {1, 0, 0, 1}, {0, 0, 1, 0}, 0.5f},
    };
    for (const auto& each : cases) {
        int completed = 0;
        const Tween tween = colorTransition(
            node, {.from = each.from, .to = each.to, .delay = 100, .onComplete = [&] { ++completed; }});
        Frame::advance(100);
        Frame::advance(500);
        const auto& color = std::get<Color>(node.fill());
        EXPECT_NEAR(color.r, 0.5, 0.01) << each.what;
        EXPECT_NEAR(color.b, 0.5, 0.01) << each.what;
        EXPECT_NEAR(color.a, each.alpha, 0.01) << each.what;
        Frame::advance(500);
        EXPECT_EQ(completed, 1) << each.what;
    }
}

// Everything is red at first. All of it becomes blue, except the shadow of the text.
TEST_F(ColorTransitions, ChangeShapesImagesAndTextsInAGroup) {
    writePicture("white.png", {"w"}, 20);
    Group& inner = stage.add<Group>();
    inner.add<Rectangle>({.size = {20, 20}, .fill = red, .position = {50, 50}});
    inner.add<Group>();
    inner.add<Image>({.image = "white.png", .color = red, .position = {100, 50}});
    const StyledText& text =
        inner.add<StyledText>({.style = {.color = red, .shadows = {{.color = red}}}, .label = "Diru"});
    const auto drawnColors = [&] {
        draw();
        return colorAt(50, 50) + " " + colorAt(100, 50);
    };
    ASSERT_EQ(drawnColors(), "900 900");
    setGroupFillColor(stage, {0, 0, 1, {}});
    EXPECT_EQ(drawnColors(), "009 009");
    EXPECT_EQ(text.fillColor(), blue);
    EXPECT_EQ(text.children().front()->tint, red) << "the shadow keeps its colour";

    auto& button = stage.add<ButtonWidget>(
        {.style = {.look = ButtonStyle::VectorShape{.size = {20, 20}, .fillColor = {red}}},
         .position = {200, 50}});
    button.setFillColor(blue);
    draw();
    EXPECT_EQ(colorAt(200, 50), "009");
}
