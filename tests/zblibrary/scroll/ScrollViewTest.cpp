#include "platform/Frame.h"
#include "platform/Stage.h"
#include "platform/Touch.h"
#include "support/Drawn.h"
#include "zblibrary/scroll/ScrollView.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace {

struct ScrollViews : Drawn {
    ~ScrollViews() override {
        Touches::cancelAll();
        Stage::scenes().clear();
        Frame::advance();
    }
    // Slowly, so that it hardly glides on.
    static void drag(Point from, Point to) {
        Touches::press(0, from);
        Frame::advance(5000);
        Touches::move(0, to);
        Touches::release(0, to);
        Frame::advanceFor(1000);
    }
};

}  // namespace

TEST_F(ScrollViews, MoveUnderTheFingerAsFarAsThereIsSomething) {
    auto& view = Stage::scenes().add<ScrollView>({.frame = {100, 100, 200, 100}});
    auto& sheet = view.content().add<Rectangle>({.size = {300, 150}, .fill = Color{1, 0, 0}});
    sheet.anchor = {0, 0};
    int taps = 0;
    ButtonWidget& button = view.content().add<ButtonWidget>(
        {.style = {.look = ButtonStyle::Form{.size = {40, 40}, .fillColor = {Color{0, 1, 0}}}},
         .position = {150, 75},
         .onRelease = [&] { ++taps; }});
    Touches::press(0, {250, 175});
    Touches::release(0, {253, 175});
    EXPECT_EQ(taps, 1);

    drag({250, 175}, {220, 155});  // over the button
    EXPECT_EQ(taps, 1);
    EXPECT_NEAR(view.content().x, 70, 1);
    EXPECT_NEAR(view.content().y, 80, 1);
    drag({250, 175}, {10, 10});
    EXPECT_EQ(view.content().position(), (Point{0, 50}));
    drag({150, 150}, {400, 300});
    EXPECT_EQ(view.content().position(), (Point{100, 100}));
    drag({50, 150}, {20, 150});  // beside the frame
    EXPECT_EQ(view.content().position(), (Point{100, 100}));

    stage.adopt(view);
    draw();
    EXPECT_EQ(at(110, 110) + at(250, 175) + at(250, 205) + at(95, 110) + at(305, 150), "900090000000000");
    button.remove();
}

TEST_F(ScrollViews, LieInOneAnother) {
    auto& outer = Stage::scenes().add<ScrollView>({.frame = {100, 0, 200, 300}, .scrollHeight = 900});
    auto& inner = outer.content().add<ScrollView>({.frame = {0, 0, 200, 100}, .scrollWidth = 900});
    for (const double moved : {50.0, 100.0}) {
        drag({250, 50}, {200, 50});
        EXPECT_NEAR(inner.content().x, -moved, 1);
        drag({200, 250}, {200, 200});
        EXPECT_NEAR(outer.content().y, -50, 1);
        outer.content().y = 0;
    }
}

TEST_F(ScrollViews, GlideOnAfterAFling) {
    auto& view = Stage::scenes().add<ScrollView>({.scrollWidth = 9000, .scrollHeight = 9000});
    Touches::press(0, {200, 200});
    Frame::advance(50);
    Touches::move(0, {150, 180});
    Touches::release(0, {150, 180});
    const Point released = view.content().position();
    EXPECT_EQ(released, (Point{-50, -20}));
    Frame::advanceFor(3000);
    EXPECT_LT(view.content().x, released.x - 100);
    EXPECT_LT(view.content().y, released.y - 40);
    const Point rest = view.content().position();
    Frame::advanceFor(500);
    EXPECT_EQ(view.content().position(), rest);
}
