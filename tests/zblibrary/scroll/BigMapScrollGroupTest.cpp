#include "platform/Frame.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "support/RenderingTest.h"
#include "zblibrary/scroll/BigMapScrollGroup.h"
#include "zblibrary/scroll/GroupManager.h"
#include "zblibrary/scroll/MapScrollGroup.h"

namespace {

constexpr Rect kScreen{0, 0, 480, 320};

class BigMapScrollGroupTest : public RenderingTest {
protected:
    void TearDown() override {
        Touches::cancelAll();
        Stage::scenes().clear();
        Frame::advance();
    }

    const Subscription multitouch = Touches::requestMultitouch();

    BigMapScrollGroup& add(BigMapScrollGroup::Params params) {
        if (params.borders.isEmpty()) params.borders = kScreen;
        if (params.extent.isEmpty() && !params.map) params.extent = {0, 0, 5000, 2000};
        return Stage::scenes().add<BigMapScrollGroup>(std::move(params));
    }

    static void flick(Point delta, double time) {
        Touches::press(0, {300, 200});
        Frame::advanceFor(time);
        Touches::release(0, Point{300, 200} + delta);
    }
};

}  // namespace

TEST_F(BigMapScrollGroupTest, MovesAtOnceGlidesLongAndPassesTouchesOn) {
    auto& scroll = add({});
    int touches = 0;
    scroll.onTouch = [&](const Touch&) { return ++touches > 0; };
    Touches::press(0, {300, 200});
    Frame::advanceFor(2000);  // the map also glides after a long touch
    Touches::move(0, {200, 190});
    EXPECT_EQ(scroll.map().position(), Point(-100, -10));
    Touches::release(0, {200, 190});
    EXPECT_EQ(touches, 3);
    Frame::advance();
    int frames = 0;
    for (double before = 0; before != scroll.map().x; ++frames) {
        before = scroll.map().x;
        Frame::advance();
    }
    EXPECT_GT(frames, 10);
    EXPECT_LT(scroll.map().x, -110);
}

TEST_F(BigMapScrollGroupTest, LetsCallbacksForbidMovements) {
    bool mayMove = true, mayStart = true, mayStop = true;
    Point requestedDelta;
    auto& scroll = add({.onStartMoving = [&] { return mayStart; },
                        .onMoving =
                            [&](Point delta) {
                                requestedDelta = delta;
                                return mayMove;
                            },
                        .onStopMoving = [&] { return mayStop; }});
    const auto glides = [&] {
        const double before = scroll.map().x;
        Frame::advanceFor(100);
        return scroll.map().x != before;
    };
    mayStart = false;
    flick({-100, 0}, 100);
    EXPECT_FALSE(glides());
    mayStart = true;
    flick({-100, 0}, 100);
    EXPECT_TRUE(glides());

    mayMove = false;
    EXPECT_FALSE(glides());
    EXPECT_LT(requestedDelta.x, 0);
    mayMove = true;
    EXPECT_TRUE(glides()) << "a forbidden step doesn't end the fling";

    mayStop = false;
    Touches::press(0, {300, 200});
    EXPECT_TRUE(glides());
    mayStop = true;
    Touches::move(0, {300, 200});
    EXPECT_FALSE(glides());
    Touches::release(0, {300, 200});

    mayMove = false;
    const double before = scroll.map().x;
    scroll.focusOnPoint({0, 0});
    Frame::advanceFor(1000);
    EXPECT_EQ(scroll.map().x, before);
    scroll.setNewCenterPoint({3000, 1000});
    EXPECT_EQ(scroll.map().position(), Point(240 - 3000, 160 - 1000)) << "onMoving can't forbid this";
}

TEST_F(BigMapScrollGroupTest, CanBeDraggedAfterACallbackHasMovedIt) {
    BigMapScrollGroup* scroll = nullptr;
    bool snaps = false;
    scroll = &add({.onStopMoving = [&] {
        if (snaps) scroll->focusOnPoint({1000, 1000});
        return true;
    }});
    flick({-100, 0}, 100);
    Frame::advance();
    snaps = true;
    flick({}, 20);  // stops the gliding map
    snaps = false;
    Frame::advanceFor(3000);
    const Point before = scroll->map().position();
    Touches::press(0, {200, 150});
    Touches::move(0, {100, 150});
    EXPECT_EQ(scroll->map().position(), before + Point(-100, 0));
    EXPECT_EQ(scroll->map().xScale, 1);
}

TEST_F(BigMapScrollGroupTest, CanBeDraggedIfACallbackResetsItsTouches) {
    BigMapScrollGroup* scroll = nullptr;
    scroll = &add({.onStopMoving = [&] {
        scroll->resetMapScrollTouches();
        return true;
    }});
    Touches::press(0, {200, 150});
    Touches::move(0, {190, 150});
    EXPECT_EQ(scroll->map().x, -10);
}

TEST_F(BigMapScrollGroupTest, CentersPointsAsFarAsTheBordersAllow) {
    auto& scroll = add({.borders = {0, 0, 320, 480}, .extent = {0, 0, 1000, 800}, .maxZoomIn = 2});
    EXPECT_EQ(scroll.setNewCenterPoint({0, 0}), Point(160, 240));
    EXPECT_EQ(scroll.setNewCenterPoint({990, 500}), Point(840, 500));
    EXPECT_EQ(scroll.map().position(), Point(-680, -260));

    auto& item = scroll.map().add<Rectangle>({.size = {40, 40}});
    item.moveTo({400, 300});
    scroll.focusOnItem(item);
    Frame::advanceFor(1000);
    EXPECT_NEAR(item.contentBounds().center().x, 160, 1e-6);
    EXPECT_NEAR(item.contentBounds().center().y, 240, 1e-6);

    scroll.zoom(9);
    EXPECT_EQ(scroll.map().xScale, 2);
    scroll.zoom(0.01);
    EXPECT_DOUBLE_EQ(scroll.map().xScale, 480 / 800.0);

    auto& narrow = add({.borders = {0, 0, 320, 480}, .extent = {0, 0, 200, 480}});
    EXPECT_EQ(narrow.setNewCenterPoint({0, 0}), Point(100, 240));
    EXPECT_EQ(narrow.map().x, 60);
}

TEST_F(BigMapScrollGroupTest, InsertsObjectsCompletelyWithinTheMap) {
    auto& scroll = add({.extent = {-100, 0, 1000, 800}});
    const struct {
        Point point, offset, middle;
    } cases[] = {
        {{500, 400}, {}, {400, 400}},
        {{0, 795}, {}, {-80, 780}},
        {{2000, -50}, {5, -7}, {885, 13}},  // the offset may move the object off the map
    };
    for (const auto& each : cases) {
        auto group = std::make_unique<Group>();
        group->add<Rectangle>({.size = {40, 40}}).moveTo({70, 0});  // the box isn't centred at the origin
        const Node& object = scroll.insertObjectAt(std::move(group), each.point, each.offset);
        EXPECT_EQ(object.toParent().boundsOf(object.box()).center(), each.middle) << each.point.x;
    }
}

TEST_F(BigMapScrollGroupTest, MovesWhenASliderIsDragged) {
    auto& scroll = add({.borders = {0, 0, 400, 240}, .extent = {0, 0, 800, 480}});
    stage.adopt(scroll);
    draw();
    EXPECT_EQ(colorAt(100, 250), "333") << "the slider covers the left half";
    EXPECT_EQ(colorAt(300, 250), "555");
    Stage::scenes().adopt(scroll);
    Touches::press(0, {100, 250});
    Touches::move(0, {150, 250});
    EXPECT_EQ(scroll.map().x, -100);
    Touches::release(0, {150, 250});
    Touches::press(0, {405 + 5, 60});
    Touches::move(0, {405 + 5, 300});
    EXPECT_EQ(scroll.map().y, -240);
}

TEST_F(BigMapScrollGroupTest, ReleasesATouchThatAnotherNodeTakesOver) {
    auto& left = add({.borders = {0, 0, 200, 240}});
    auto& right = add({.borders = {240, 0, 200, 240}});
    const auto drag = [](Point from, Point delta) {
        Touches::press(0, from);
        for (int i = 1; i <= 20; ++i) Touches::move(0, from + delta * (i / 20.0));
        Touches::release(0, from + delta);
        Touches::press(0, from);  // stops the map
        Touches::release(0, from);
    };
    drag({100, 200}, {0, 60});  // moves across the scroll bar of the left map
    EXPECT_EQ(left.map().position(), Point());
    drag({150, 100}, {250, 0});  // ends on the right map
    for (auto* map : {&left, &right}) {
        map->setNewCenterPoint({1000, 1000});
        const Point before = map->map().position();
        const Point from{map == &left ? 100.0 : 340.0, 100};
        Touches::press(0, from);
        Touches::move(0, from + Point{-50, 20});
        EXPECT_EQ(map->map().position() - before, Point(-50, 20));
        Touches::cancelAll();
    }
}

TEST_F(BigMapScrollGroupTest, ShowsAMaskAndImagesOnItsBars) {
    writePicture("mask.png", {"www.", "www.", "www.", "www."}, 60);  // only the left 180 units are visible
    writePicture("bar.png", {"r"}, 8);
    writePicture("arrow.png", {"g...", "gg..", "ggg.", "gg..", "g..."}, 2);
    const ScrollBars::Background bar{.image = {.image = "bar.png", .size = {200, 12}}, .offset = {20, 0}};
    auto& scroll = add({.borders = {0, 0, 240, 240},
                        .extent = {0, 0, 480, 960},
                        .mask = "mask.png",
                        .bars = {.width = 6,
                                 .bottomBar = bar,
                                 .sideBar = {{.image = {.image = "bar.png", .size = {12, 240}}}},
                                 .arrow = {.image = "arrow.png"}}});
    scroll.map().add<Rectangle>({.size = {480, 960}, .fill = Color{0, 0, 1}}).anchor = {0, 0};
    stage.adopt(scroll);
    draw();
    EXPECT_EQ(colorAt(170, 100) + colorAt(190, 100), "009000") << "the mask limits the map";
    EXPECT_EQ(colorAt(25, 252) + colorAt(200, 252) + colorAt(252, 200), "333900900") << "but not the bars";
    scroll.hideBars();
    draw();
    EXPECT_EQ(colorAt(25, 252) + colorAt(200, 252), "000000");
    scroll.showBars();
    Frame::advanceFor(2000);
    draw();
    EXPECT_EQ(colorAt(25, 252) + colorAt(200, 252), "333900") << "these bars don't fade";
    scroll.remove();

    auto& other = stage.add<MapScrollGroup>({.borders = {0, 0, 240, 240},
                                             .extent = {0, 0, 480, 960},
                                             .bars = ScrollBars::Style{.width = 6, .bottomBar = bar}});
    other.hideBars();
    other.showBars();
    draw();
    EXPECT_NE(colorAt(25, 252), "000");
    EXPECT_EQ(colorAt(200, 252), "000") << "MapScrollGroup doesn't show the background again";
}

TEST_F(BigMapScrollGroupTest, CreatesOnlyElementsNearTheScreen) {
    int made = 0;
    const auto element = [&](double x, double y, bool isForeground = false) {
        return GroupManager::Element{
            .rect = {x, y, 50, 50}, .isForeground = isForeground, .create = [&] {
                ++made;
                return std::make_unique<Rectangle>(Rectangle::Params{.size = {50, 50}});
            }};
    };
    std::vector<GroupManager::Element> elements{element(0, 0), element(580, 0, true), element(581, 0),
                                                element(3000, 1000, true)};
    auto& scroll = add({.map = std::make_unique<GroupManager>(elements)});
    const auto& children = scroll.map().children();
    EXPECT_EQ(scroll.map().box(), Rect(0, 0, 3050, 1050));
    ASSERT_EQ(children.size(), 2U) << "elements up to 100 units outside the screen exist";
    EXPECT_EQ(children.back()->contentBounds(), Rect(580, 0, 50, 50));
    children.front()->remove();  // the group doesn't create it again while it is near the screen
    scroll.setNewCenterPoint({241, 160});
    EXPECT_EQ(children.size(), 2U);
    EXPECT_EQ(children.front()->contentBounds().x, 580)
        << "elements outside the foreground are inserted behind the others";

    scroll.setNewCenterPoint({3000, 1000});
    ASSERT_EQ(children.size(), 1U);
    scroll.setNewCenterPoint({0, 0});
    EXPECT_EQ(children.size(), 2U);
    EXPECT_EQ(made, 6);
    scroll.zoom(0.5);
    EXPECT_EQ(children.size(), 3U) << "after zooming out, more elements are near the screen";
    EXPECT_TRUE(GroupManager({}).box().isEmpty());
}
