#include <gtest/gtest.h>

#include <cmath>

#include "platform/Frame.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "zblibrary/scroll/MapScrollGroup.h"

namespace {

constexpr Rect kScreen{0, 0, 400, 300};

class MapScrolling : public testing::Test {
protected:
    MapScrolling() { Touches::setMultitouch(true); }
    ~MapScrolling() override {
        Touches::cancelAll();
        Touches::setMultitouch(false);
        Stage::scenes().clear();
        Frame::advance();
    }

    MapScrollGroup& add(Size size, double minZoom = 0.5, double maxZoom = 2) {
        scroll = &Stage::scenes().add<MapScrollGroup>({.borders = kScreen,
                                                       .extent = {0, 0, size.width, size.height},
                                                       .minZoom = minZoom,
                                                       .maxZoom = maxZoom});
        return *scroll;
    }

    Point place() const { return scroll->map().position(); }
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

TEST_F(MapScrolling, FollowsAFingerOnceAFrameAndNeverShowsWhatLiesBeyond) {
    add({1000, 200});  // wider than the screen, but not as high
    expectNear(place(), {0, 50});
    press(0, {300, 150});
    Touches::move(0, {296, 160});
    Touches::move(0, {291, 170});
    Touches::move(0, {293, 180});
    expectNear(place(), {0, 50});
    Frame::advance();
    expectNear(place(), {-7, 50});

    moveTo(0, {393, 150});  // against the border: what it can't follow is forgotten
    expectNear(place(), {0, 50});
    moveTo(0, {390, 150});
    expectNear(place(), {-3, 50});
}

TEST_F(MapScrolling, GlidesAfterAFlickUntilItIsSlow) {
    add({5000, 1000});
    press(0, {300, 150});
    moveTo(0, {200, 150});
    Touches::release(0, {200, 150});
    const double speed = 100 / (2 * Frame::duration());
    Frame::advance();
    double before = place().x;
    double step = speed * Frame::duration();
    int frames = 0;
    for (double rest = speed; rest >= 0.25; rest *= 0.9, step *= 0.9, ++frames) {
        Frame::advance();
        EXPECT_NEAR(before - place().x, step, 1e-6);
        before = place().x;
    }
    EXPECT_GT(frames, 5);
    Frame::advanceFor(500);
    EXPECT_EQ(place().x, before);
}

TEST_F(MapScrolling, GlidesOnlyAfterAShortTouchAndStopsUnderAFinger) {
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
        const double released = place().x;
        Frame::advance();
        EXPECT_EQ(place().x < released, each.glides) << each.frames;
        press(0, {100, 100});
        const double stopped = place().x;
        Frame::advanceFor(300);
        EXPECT_EQ(place().x, stopped);
        Touches::release(0, {100, 100});
    }
}

TEST_F(MapScrolling, ZoomsInStepsAroundTheMiddleOfTheScreen) {
    add({2000, 2000});
    scroll->focusOnPoint({1000, 1000});
    Frame::advanceFor(1000);
    press(0, {100, 150});
    press(1, {200, 150});
    moveTo(1, {201, 150});  // the distance that counts from now on
    EXPECT_EQ(scroll->map().xScale, 1);
    moveTo(1, {205, 150});  // not yet 1.1 times its square
    EXPECT_EQ(scroll->map().xScale, 1);
    moveTo(1, {240, 150});  // one step, however far
    EXPECT_NEAR(scroll->map().xScale, 1.05, 1e-9);
    moveTo(1, {230, 150});
    EXPECT_NEAR(scroll->map().xScale, 1.05 * 0.95, 1e-9);
    expectNear(mapPointAt(kScreen.center()), {1000, 1000});

    // The finger that stays moves the map on without a jump.
    const Point held = mapPointAt({100, 150});
    Touches::release(1, {230, 150});
    Frame::advance();
    expectNear(mapPointAt({100, 150}), held);
    moveTo(0, {120, 130});
    expectNear(mapPointAt({120, 130}), held);
}

TEST_F(MapScrolling, TakesHoldAnewWhenItsControlComesBack) {
    add({1000, 1000});
    press(0, {300, 250});
    scroll->disableMapControl();
    moveTo(0, {200, 150});
    scroll->enableMapControl();
    moveTo(0, {190, 150});
    EXPECT_EQ(place(), Point(0, 0));
    moveTo(0, {180, 150});
    expectNear(place(), {-10, 0});
}

TEST_F(MapScrolling, ZoomStaysWithinItsLimitsAndCoversTheBorders) {
    const struct {
        Size map;
        double factor;
        double scale;
    } cases[] = {
        {{1000, 1000}, 0.1, 0.5},  // the smallest allowed
        {{500, 1000}, 0.1, 0.8},   // covers the width
        {{1000, 1000}, 9, 2},      // the largest allowed
        {{100, 1000}, 1, 2},       // the largest wins, though it does not cover
    };
    for (const auto& each : cases) {
        add(each.map).zoom(each.factor);
        EXPECT_DOUBLE_EQ(scroll->map().xScale, each.scale) << each.map.width << " " << each.factor;
    }
    add({1000, 1000});
    scroll->focusOnPoint({400, 500});
    Frame::advanceFor(1000);
    scroll->zoom(1.3);
    expectNear(mapPointAt(kScreen.center()), {400, 500});
}

TEST_F(MapScrolling, AdoptsADragThatTheMapLetsGoOf) {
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
    EXPECT_EQ(place(), Point(0, 0));
    moveTo(0, {280, 250});  // adopted here
    moveTo(0, {250, 240});
    expectNear(place(), {-30, -10});
}

TEST_F(MapScrolling, FocusMovesAPointToTheMiddleAndTellsOnce) {
    add({1000, 1000});
    std::string heard;
    const auto tell = [&](bool cancelled) { heard += cancelled ? "cancelled " : "done "; };
    scroll->focusOnPoint({300, 900}, tell);  // too near to the lower border
    press(0, {100, 100});
    moveTo(0, {200, 200});  // no finger has a say now
    Frame::advanceFor(22 * Frame::duration());
    EXPECT_EQ(heard, "");
    Frame::advance();
    EXPECT_EQ(heard, "done ");
    expectNear(place(), {-100, -700});

    scroll->focusOnPoint({0, 0}, tell);
    scroll->focusOnPoint({500, 500}, tell);
    EXPECT_EQ(heard, "done cancelled ");
    scroll->disableMapControl();
    scroll->stopFocusMove(true);
    EXPECT_EQ(heard, "done cancelled cancelled ");
    moveTo(0, {300, 300});
    expectNear(place(), {-100, -700});  // the control is still off
}
