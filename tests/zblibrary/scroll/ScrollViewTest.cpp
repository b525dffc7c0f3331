#include "platform/Frame.h"
#include "platform/Stage.h"
#include "platform/Touch.h"
#include "support/RenderingTest.h"
#include "zblibrary/scroll/ScrollList.h"
#include "zblibrary/scroll/ScrollView.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace {

struct ScrollViewTest : RenderingTest {
    ~ScrollViewTest() override {
        Touches::cancelAll();
        Stage::scenes().clear();
        Frame::advance();
    }
    // Drags slowly, so that the view hardly glides.
    static void drag(Point from, Point to) {
        Touches::press(0, from);
        Frame::advance(5000);
        Touches::move(0, to);
        Touches::release(0, to);
        Frame::advanceFor(1000);
    }
};

}  // namespace

TEST_F(ScrollViewTest, FollowsTheFingerToTheEdgesOfItsContent) {
    auto& view = Stage::scenes().add<ScrollView>({.frame = {100, 100, 200, 100}});
    auto& image = view.content().add<Rectangle>({.size = {300, 150}, .fill = Color{1, 0, 0}});
    image.anchor = {0, 0};
    int taps = 0;
    ButtonWidget& button = view.content().add<ButtonWidget>(
        {.style = {.look = ButtonStyle::VectorShape{.size = {40, 40}, .fillColor = {Color{0, 1, 0}}}},
         .position = {150, 75},
         .onRelease = [&] { ++taps; }});
    Touches::press(0, {250, 175});
    Touches::release(0, {253, 175});
    EXPECT_EQ(taps, 1);

    drag({250, 175}, {220, 155});  // starts on the button
    EXPECT_EQ(taps, 1);
    EXPECT_NEAR(view.content().x, 70, 1);
    EXPECT_NEAR(view.content().y, 80, 1);
    drag({250, 175}, {10, 10});
    EXPECT_EQ(view.content().position(), (Point{0, 50}));
    drag({150, 150}, {400, 300});
    EXPECT_EQ(view.content().position(), (Point{100, 100}));
    drag({50, 150}, {20, 150});  // outside the frame
    EXPECT_EQ(view.content().position(), (Point{100, 100}));

    stage.adopt(view);
    draw();
    EXPECT_EQ(
        colorAt(110, 110) + colorAt(250, 175) + colorAt(250, 205) + colorAt(95, 110) + colorAt(305, 150),
        "900090000000000");
    button.remove();
}

TEST_F(ScrollViewTest, ScrollsInAnotherView) {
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

TEST_F(ScrollViewTest, ReturnsToTheEndWhenItsContentShrinks) {
    auto& view = Stage::scenes().add<ScrollView>({.frame = {0, 0, 200, 300}});
    const auto addText = [&](double from, double height) -> Node& {
        auto& text = view.content().add<Group>().add<Rectangle>({.size = {200, height}});
        text.anchor = {0, 0};
        text.y = from;
        return text;
    };
    addText(0, 400);
    Node& answer = addText(400, 2000);
    const auto dragToTheEnd = [] {
        for (int i = 0; i < 12; ++i) drag({100, 290}, {100, 10});
    };
    dragToTheEnd();
    EXPECT_EQ(view.content().y, -2100);
    answer.visible = false;
    Frame::advance();
    EXPECT_EQ(view.content().y, -100) << "an invisible answer takes no space";
    dragToTheEnd();
    EXPECT_EQ(view.content().y, -100);
    view.content().clear();
    addText(0, 100);
    Frame::advance();
    EXPECT_EQ(view.content().y, 0);
}

// Such as in a shop: rows that scroll horizontally between headlines, on a page that scrolls vertically.
TEST_F(ScrollViewTest, IgnoresTheHiddenPartsOfScrollingContent) {
    constexpr Rect kFrame{40, 0, 320, 300};
    auto& page = Stage::scenes().add<ScrollView>({.frame = kFrame});
    page.content().add<Rectangle>({.size = {320, 1000}}).moveTo({160, 500});
    auto& strip = page.content().add<ScrollView>({.frame = {0, 100, 320, 80}});
    strip.content().add<Rectangle>({.size = {1500, 80}}).moveTo({750, 40});
    for (const bool snaps : {false, true}) {
        ScrollList::Params shelf{
            .style = {.orientation = TableViewStyle::Orientation::kHorizontal, .disableFocus = !snaps},
            .numItems = 20,
            .itemCallback =
                [](int) {
                    return std::make_unique<Rectangle>(Rectangle::Params{.size = {80, 80}});
                },
            .center = {snaps ? 160 : 0, snaps ? 260 : 360}};
        if (!snaps) {
            shelf.style.minBorder = kFrame.x;
            shelf.style.maxBorder = kFrame.right();
        }
        page.content().add<ScrollList>(std::move(shelf)).alignWithMinBorder();
    }
    drag({200, 50}, {160, 30});  // on a headline
    EXPECT_EQ(page.content().x, kFrame.x);
    EXPECT_NEAR(page.content().y, -20, 2);
    drag({200, 140}, {140, 140});
    EXPECT_NEAR(strip.content().x, -60, 2);
}

TEST_F(ScrollViewTest, GlidesAfterAFling) {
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
    const Point end = view.content().position();
    Frame::advanceFor(500);
    EXPECT_EQ(view.content().position(), end);
}
