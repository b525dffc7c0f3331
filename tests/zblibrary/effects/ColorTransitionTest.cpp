#include "platform/Frame.h"
#include "platform/Shape.h"
#include "support/RenderingTest.h"
#include "zblibrary/effects/ColorTransition.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/widgets/ButtonWidget.h"

class Colors : public RenderingTest {
protected:
    ~Colors() override { stage.clear(); }

    const Color red{1, 0, 0};
    const Color blue{0, 0, 1};
};

TEST_F(Colors, GoFromOneToTheOther) {
    auto& node = stage.add<Rectangle>({.size = {20, 20}, .fill = Color{0, 0, 0, 0.3f}, .position = {50, 50}});
    const struct {
        const char* what;
        FillColor from, to;
        float alpha;  // half-way
    } cases[] = {
        {"without an alpha", {1, 0, 0, {}}, {0, 0, 1, 1}, 0.3f},
        {"with one in the first", {1, 0, 0, 0.8f}, {0, 0, 1, {}}, 0.8f},
        {"with two", {1, 0, 0, 1}, {0, 0, 1, 0}, 0.5f},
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

// All of it is red, and turns blue.
TEST_F(Colors, AreThoseThatAreSeen) {
    writePicture("white.png", {"w"}, 20);
    Group& inner = stage.add<Group>();
    inner.add<Rectangle>({.size = {20, 20}, .fill = red, .position = {50, 50}});
    inner.add<Group>();
    inner.add<Image>({.image = "white.png", .color = red, .position = {100, 50}});
    const StyledText& text =
        inner.add<StyledText>({.style = {.color = red, .shadows = {{.color = red}}}, .label = "Diru"});
    const auto look = [&] {
        draw();
        return colorAt(50, 50) + " " + colorAt(100, 50);
    };
    ASSERT_EQ(look(), "900 900");
    setGroupFillColor(stage, {0, 0, 1, {}});
    EXPECT_EQ(look(), "009 009");
    EXPECT_EQ(text.fillColor(), blue);
    EXPECT_EQ(text.children().front()->tint, red) << "its shadow";

    auto& button = stage.add<ButtonWidget>(
        {.style = {.look = ButtonStyle::VectorShape{.size = {20, 20}, .fillColor = {red}}},
         .position = {200, 50}});
    button.setFillColor(blue);
    draw();
    EXPECT_EQ(colorAt(200, 50), "009");
}
