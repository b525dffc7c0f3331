#include <gtest/gtest.h>

#include <cmath>
#include <functional>

#include "platform/Frame.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "platform/Wheel.h"
#include "zblibrary/scroll/MapScrollGroup.h"

namespace {

constexpr Rect kWindow{0, 0, 400, 300};

class MapScrollGroupTest : public testing::Test {
protected:
    ~MapScrollGroupTest() override {
        Touches::cancelAll();
        Stage::scenes().clear();
        Frame::advance();
    }

    const Subscription multitouch = Touches::requestMultitouch();

    MapScrollGroup& add(Size size, double minZoom = 0.5, double maxZoom = 2) {
        scroll = &Stage::scenes().add<MapScrollGroup>({.borders = kWindow,
                                                       .extent = {0, 0, size.width, size.height},
                                                       .minZoom = minZoom,
                                                       .maxZoom = maxZoom});
        return *scroll;
    }

    Point mapPosition() const { return scroll->map().position(); }
    Point mapPointAt(Point screen) const { return scroll->map().contentToLocal(screen); }

    static void moveTo(std::int64_t finger, Point to) {
        Touches::move(finger, to);
        Frame::advance();
    }
    static void press(std::int64_t finger, Point at) {
        Touches::press(finger, at);
        Frame::advance();
    }

    MapScrollGroup* scroll = nullptr;
};

void expectNear(Point point, Point expected, double within = 1e-6) {
    EXPECT_NEAR(point.x, expected.x, within);
    EXPECT_NEAR(point.y, expected.y, within);
}

}  // namespace

TEST_F(MapScrollGroupTest, FollowsAFingerOncePerFrameWithinItsBorders) {
    add({1000, 200});  // the map is wider than the borders, but not as high
    expectNear(mapPosition(), {0, 50});
    press(0, {300, 150});
    Touches::move(0, {296, 160});
    Touches::move(0, {291, 170});
    Touches::move(0, {293, 180});
    expectNear(mapPosition(), {0, 50});
    Frame::advance();
    expectNear(mapPosition(), {-7, 50});

    moveTo(0, {393, 150});  // the part of the movement beyond the border is ignored
    expectNear(mapPosition(), {0, 50});
    moveTo(0, {390, 150});
    expectNear(mapPosition(), {-3, 50});
}

TEST_F(MapScrollGroupTest, ZoomsInUpToItsLimit) {
    add({1000, 1000}).zoom(10);
    EXPECT_EQ(scroll->map().xScale, 2);
    auto& free = Stage::scenes().add<MapScrollGroup>({.borders = kWindow, .extent = {0, 0, 1000, 1000}});
    free.zoom(10);
    EXPECT_EQ(free.map().xScale, 10);
}

TEST_F(MapScrollGroupTest, GlidesAfterAFlickUntilItIsSlow) {
    add({5000, 1000});
    press(0, {300, 150});
    moveTo(0, {200, 150});
    Touches::release(0, {200, 150});
    const double speed = 100 / (2 * Frame::duration());
    Frame::advance();
    double before = mapPosition().x;
    double step = speed * Frame::duration();
    int frames = 0;
    for (double rest = speed; rest >= 0.25; rest *= 0.9, step *= 0.9, ++frames) {
        Frame::advance();
        EXPECT_NEAR(before - mapPosition().x, step, 1e-3);
        before = mapPosition().x;
    }
    EXPECT_GT(frames, 5);
    Frame::advanceFor(500);
    EXPECT_EQ(mapPosition().x, before);
}

TEST_F(MapScrollGroupTest, GlidesOnlyAfterAShortTouchAndStopsUnderAFinger) {
    const struct {
        int frames;  // before the release; a frame takes 33.3 ms
        bool glides;
    } cases[] = {{0, false}, {1, true}, {7, true}, {8, false}};
    for (const auto& each : cases) {
        add({5000, 1000});
        Touches::press(0, {300, 150});
        for (int i = 0; i < each.frames; ++i) Frame::advance();
        Touches::release(0, {100, 150});
        Frame::advance();
        const double released = mapPosition().x;
        Frame::advance();
        EXPECT_EQ(mapPosition().x < released, each.glides) << each.frames;
        press(0, {100, 100});
        const double stopped = mapPosition().x;
        Frame::advanceFor(300);
        EXPECT_EQ(mapPosition().x, stopped);
        Touches::release(0, {100, 100});
    }
}

TEST_F(MapScrollGroupTest, ZoomsInStepsAroundTheMiddleOfTheScreen) {
    add({2000, 2000});
    scroll->focusOnPoint({1000, 1000});
    Frame::advanceFor(1000);
    press(0, {100, 150});
    press(1, {200, 150});
    moveTo(1, {201, 150});  // zooming starts from this distance of the fingers
    EXPECT_EQ(scroll->map().xScale, 1);
    moveTo(1, {205, 150});  // the squared distance hasn't grown by the factor 1.1 yet
    EXPECT_EQ(scroll->map().xScale, 1);
    moveTo(1, {240, 150});  // a larger movement is still one zoom step
    EXPECT_NEAR(scroll->map().xScale, 1.05, 1e-9);
    moveTo(1, {230, 150});
    EXPECT_NEAR(scroll->map().xScale, 1.05 * 0.95, 1e-9);
    expectNear(mapPointAt(kWindow.center()), {1000, 1000});

    // The remaining finger drags the map without a jump.
    const Point held = mapPointAt({100, 150});
    Touches::release(1, {230, 150});
    Frame::advance();
    expectNear(mapPointAt({100, 150}), held);
    moveTo(0, {120, 130});
    expectNear(mapPointAt({120, 130}), held);
}

TEST_F(MapScrollGroupTest, StartsANewDragWhenControlIsEnabledAgain) {
    add({1000, 1000});
    press(0, {300, 250});
    scroll->disableMapControl();
    moveTo(0, {200, 150});
    scroll->enableMapControl();
    moveTo(0, {190, 150});
    EXPECT_EQ(mapPosition(), Point(0, 0));
    moveTo(0, {180, 150});
    expectNear(mapPosition(), {-10, 0});
    Touches::release(0, {170, 150});
    Frame::advanceFor(500);
    EXPECT_LT(mapPosition().x, -10);
    EXPECT_EQ(mapPosition().y, 0) << "the map didn't follow the vertical movement, so it must not glide on";
}

TEST_F(MapScrollGroupTest, ZoomStaysWithinItsLimitsAndCoversTheBorders) {
    const struct {
        Size map;
        double factor;
        double scale;
    } cases[] = {
        {{1000, 1000}, 0.1, 0.5},  // minZoom
        {{500, 1000}, 0.1, 0.8},   // covers the width
        {{1000, 1000}, 9, 2},      // maxZoom
        {{100, 1000}, 1, 2},       // maxZoom, although the map doesn't cover the borders
    };
    for (const auto& each : cases) {
        add(each.map).zoom(each.factor);
        EXPECT_DOUBLE_EQ(scroll->map().xScale, each.scale) << each.map.width << " " << each.factor;
    }
    add({1000, 1000});
    scroll->focusOnPoint({400, 500});
    Frame::advanceFor(1000);
    scroll->zoom(1.3);
    expectNear(mapPointAt(kWindow.center()), {400, 500});
}

TEST_F(MapScrollGroupTest, TakesOverATouchThatItsContentReleases) {
    add({1000, 1000});
    auto& cell = scroll->map().add<Rectangle>({.size = {400, 400}});
    cell.moveTo({200, 200});
    cell.onTouch = [&](const Touch& touch) {
        if (touch.phase == Touch::Phase::kBegan) Touches::setFocus(touch.id, cell);
        const bool isDrag =
            std::hypot(touch.position.x - touch.start.x, touch.position.y - touch.start.y) > 10;
        if (isDrag) Touches::releaseFocus(touch.id);
        return !isDrag;
    };
    press(0, {300, 250});
    moveTo(0, {295, 250});
    EXPECT_EQ(mapPosition(), Point(0, 0));
    moveTo(0, {280, 250});  // the map takes over the touch
    moveTo(0, {250, 240});
    expectNear(mapPosition(), {-30, -10});
}

TEST_F(MapScrollGroupTest, StopsAFocusMoveThatAlwaysRestarts) {
    add({1000, 1000});
    int ends = 0;
    const std::function<void()> tour = [&] {
        scroll->focusOnPoint({300, 900}, [&](bool) {
            if (++ends < 100) tour();
        });
    };
    tour();
    Frame::advanceFor(500);
    scroll->focusOnPoint({500, 500});
    EXPECT_EQ(ends, 1);
    Frame::advance();
    EXPECT_EQ(ends, 2);
}

TEST_F(MapScrollGroupTest, FocusMoveCentersAPointAndCallsBackOnce) {
    add({1000, 1000});
    std::string received;
    const auto onFocused = [&](bool cancelled) { received += cancelled ? "cancelled " : "done "; };
    scroll->focusOnPoint({300, 900}, onFocused);  // too near to the lower border to be centred
    press(0, {100, 100});
    moveTo(0, {200, 200});  // touches are ignored during the focus move
    Frame::advanceFor(22 * Frame::duration());
    EXPECT_EQ(received, "");
    Frame::advance();
    EXPECT_EQ(received, "done ");
    expectNear(mapPosition(), {-100, -700});

    scroll->focusOnPoint({0, 0}, onFocused);
    scroll->focusOnPoint({500, 500}, onFocused);
    EXPECT_EQ(received, "done cancelled ");
    scroll->disableMapControl();
    scroll->stopFocusMove(true);
    EXPECT_EQ(received, "done cancelled cancelled ");
    moveTo(0, {300, 300});
    expectNear(mapPosition(), {-100, -700});  // control is still disabled
}

TEST_F(MapScrollGroupTest, DiscardsThePendingDragWhenAFocusMoveStarts) {
    add({1000, 1000});
    press(0, {200, 150});
    Touches::move(0, {170, 150});
    scroll->focusOnPoint({500, 500});
    Frame::advanceFor(1000);
    expectNear(mapPointAt(kWindow.center()), {500, 500});
}

TEST_F(MapScrollGroupTest, StartsEachPinchWithANewDistance) {
    add({2000, 2000});
    for (const double apart : {100, 200}) {
        press(0, {100, 150});
        press(1, {100 + apart, 150});
        moveTo(1, {99 + apart, 150});
        EXPECT_EQ(scroll->map().xScale, 1) << apart;
        Touches::cancelAll();
    }
}

TEST_F(MapScrollGroupTest, RestartsThePinchWhenOneOfThreeFingersIsLifted) {
    add({2000, 2000});
    press(0, {100, 150});
    press(1, {110, 150});
    press(2, {390, 150});
    moveTo(1, {111, 150});
    Touches::release(1, {111, 150});
    moveTo(0, {101, 150});  // far from finger 2, but 1 unit nearer to it than before
    EXPECT_EQ(scroll->map().xScale, 1);
}

TEST_F(MapScrollGroupTest, CallsBackForAFocusMoveStartedByACancelledOne) {
    add({1000, 1000});
    std::string received;
    scroll->focusOnPoint({0, 0}, [&](bool) {
        scroll->focusOnPoint({900, 0}, [&](bool cancelled) { received += cancelled ? "second " : ""; });
    });
    scroll->focusOnPoint({500, 500}, [&](bool cancelled) { received += cancelled ? "" : "third"; });
    Frame::advanceFor(1000);
    EXPECT_EQ(received, "second third");
    expectNear(mapPointAt(kWindow.center()), {500, 500});
}

TEST_F(MapScrollGroupTest, ZoomsOutUntilTheMapCoversTheBordersOrFitsIntoThem) {
    const struct {
        bool limitByLargerSide;
        double zoomOut;
    } cases[] = {{false, 0.5}, {true, 1 / 3.0}};
    for (const auto& each : cases) {
        auto& phone = Stage::scenes().add<MapScrollGroup>({.borders = {0, 0, 320, 480},
                                                           .extent = {0, 0, 640, 1440},
                                                           .limitByLargerSide = each.limitByLargerSide});
        EXPECT_DOUBLE_EQ(phone.getMaxZoomOut(), each.zoomOut);
        phone.zoom(0.7);
        EXPECT_DOUBLE_EQ(phone.getMaxZoomOut(), each.zoomOut / 0.7);
        phone.zoom(0.01);
        EXPECT_DOUBLE_EQ(phone.map().xScale, each.zoomOut);
        EXPECT_NEAR(phone.map().x, (320 - 640 * each.zoomOut) / 2, 1e-9)
            << "a map that is smaller than the borders is centred";
    }
}

TEST_F(MapScrollGroupTest, FocusesAnItemInANestedGroup) {
    add({1000, 1000});
    auto& layer = scroll->map().add<Group>();
    layer.moveTo({100, 0});
    auto& item = layer.add<Rectangle>({.size = {20, 20}});
    item.moveTo({400, 500});
    scroll->focusOnItem(item);
    Frame::advanceFor(1000);
    expectNear(item.contentBounds().center(), kWindow.center());
}

TEST_F(MapScrollGroupTest, ZoomsByOneStepPerWheelNotch) {
    add({2000, 2000}, 0.9, 1.2);
    const auto turn = [&](bool forward) {
        Wheel::turn({100, 100}, forward);
        return scroll->map().xScale;
    };
    EXPECT_DOUBLE_EQ(turn(true), 1.05);
    EXPECT_DOUBLE_EQ(turn(true), 1.05 * 1.05);
    EXPECT_DOUBLE_EQ(turn(false), 1.05 * 1.05 * 0.95);
    scroll->canZoom(false);
    EXPECT_DOUBLE_EQ(turn(false), 1.05 * 1.05 * 0.95);
    scroll->canZoom(true);
    Stage::scenes().add<Rectangle>({.size = {500, 500}}).blockTouches();
    EXPECT_DOUBLE_EQ(turn(false), 1.05 * 1.05 * 0.95) << "something lies above the map";
}

class MapScrollBarsTest : public MapScrollGroupTest {
protected:
    // Adds a map of 640 x 480 units in borders of 320 x 240.
    MapScrollGroup& add(const std::optional<ScrollBars::Style>& style) {
        scroll = &Stage::scenes().add<MapScrollGroup>(
            {.borders = {0, 0, 320, 240}, .extent = {0, 0, 640, 480}, .maxZoom = 2, .bars = style});
        return *scroll;
    }
    const Group& bars() const { return static_cast<const Group&>(*scroll->children().back()); }
    Rect slider() const { return bars().children().front()->contentBounds(); }
};

TEST_F(MapScrollBarsTest, ShowTheVisiblePartOfTheMap) {
    add(ScrollBars::Style{});
    scroll->focusOnPoint({400, 240});  // 80 units to the right of the centre
    Frame::advanceFor(1000);
    EXPECT_NEAR(slider().width, 160, 1e-6);
    EXPECT_NEAR(slider().center().x, 160 + 40, 1e-6);
    EXPECT_NEAR(slider().y, 242.5, 1e-6);
    press(0, {200, 100});
    moveTo(0, {168, 100});
    EXPECT_NEAR(slider().center().x, 160 + 56, 1e-6);
    scroll->zoom(2);
    EXPECT_NEAR(slider().width, 80, 1e-6);

    scroll->hideBars();
    scroll->zoom(0.5);
    EXPECT_FALSE(bars().children().front()->visible);
    scroll->showBars();
    EXPECT_TRUE(bars().children().front()->visible);

    add(std::nullopt);
    EXPECT_EQ(scroll->children().size(), 1U);
    scroll->showBars();
    EXPECT_NEAR(slider().width, 160, 1e-6);
}

TEST_F(MapScrollBarsTest, MoveTheMapWhenBarControlIsEnabled) {
    add(ScrollBars::Style{});
    const auto drag = [&] {
        press(0, slider().center());
        moveTo(0, slider().center() + Point{20, 0});
        Touches::release(0, slider().center());
        return mapPosition().x;
    };
    EXPECT_EQ(drag(), 0);
    scroll->enableBarControl();
    EXPECT_EQ(drag(), -40);
    scroll->focusOnPoint({320, 240});
    EXPECT_GT(drag(), -60) << "sliders don't work during a focus move";
    Frame::advanceFor(1000);
    EXPECT_NEAR(mapPosition().x, -160, 1e-9);
    EXPECT_NEAR(drag(), -200, 1e-9) << "sliders work again after the focus move";
}

TEST_F(MapScrollBarsTest, FadeWhenTheMapStandsStill) {
    add(ScrollBars::Style{});
    Frame::advanceFor(1100);
    EXPECT_EQ(bars().alpha, 1) << "it has not moved yet";
    scroll->zoom(1);
    Frame::advanceFor(490);
    EXPECT_EQ(bars().alpha, 1);
    scroll->zoom(1);
    Frame::advanceFor(490);
    EXPECT_EQ(bars().alpha, 1);
    Frame::advanceFor(600);
    EXPECT_EQ(bars().alpha, 0);
    scroll->zoom(1);
    Frame::advanceFor(80);
    EXPECT_GT(bars().alpha, 0.2);
    EXPECT_LT(bars().alpha, 0.8);
    Frame::advanceFor(100);
    EXPECT_EQ(bars().alpha, 1);
}

TEST_F(MapScrollGroupTest, OverlayMovesTheMapEvenIfItsContentTakesTheFocus) {
    scroll = &Stage::scenes().add<MapScrollGroup>(
        {.borders = kWindow, .extent = {0, 0, 1000, 1000}, .maxZoom = 2, .useOverlay = true});
    auto& content = scroll->map().add<Rectangle>({.size = {1000, 1000}});
    content.anchor = {0, 0};
    std::string received;
    content.onTouch = [&](const Touch& touch) {
        if (touch.phase == Touch::Phase::kBegan) Touches::setFocus(touch.id, content);
        received += "bmec"[static_cast<int>(touch.phase)];
        return true;
    };
    press(0, {200, 150});
    Touches::release(0, {200, 150});
    EXPECT_EQ(received, "be") << "the content handles a tap";

    received.clear();
    press(0, {200, 150});
    moveTo(0, {199, 150});  // the map starts to handle the touch
    moveTo(0, {179, 140});
    Touches::release(0, {179, 140});
    EXPECT_EQ(received, "bmme");
    expectNear(mapPosition(), {-20, -10});
    press(0, {200, 150});  // stops the map

    received.clear();
    press(1, {300, 150});
    EXPECT_EQ(received, "c") << "the map handles touches of two fingers";
    moveTo(1, {301, 150});
    moveTo(1, {340, 150});
    EXPECT_DOUBLE_EQ(scroll->map().xScale, 1.05);
    Touches::release(1, {340, 150});
    Touches::release(0, {200, 150});
    EXPECT_EQ(received, "c");

    press(0, {200, 150});
    Touches::release(0, {200, 150});
    EXPECT_EQ(received, "cbe") << "all earlier touches have ended";
}
