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

TEST_F(MapScrolling, KeepsThePointOfTheMapUnderTheFinger) {
    add({1000, 1000});
    press(0, {300, 250});
    const Point held = mapPointAt({300, 250});
    Touches::move(0, {200, 100});  // several moves in a frame
    moveTo(0, {150, 50});
    expectNear(mapPointAt({150, 50}), held);
    Frame::advanceFor(400);
    Touches::release(0, {140, 45});  // held for too long to fling
    Frame::advanceFor(1000);
    expectNear(mapPointAt({140, 45}), held);
}

TEST_F(MapScrolling, GlidesAfterAFlickUntilAFingerStopsIt) {
    add({5000, 1000});
    int taps = 0;
    scroll->map().add<Rectangle>({.size = {9999, 9999}}).onTouch = [&](const Touch& touch) {
        taps += touch.phase == Touch::Phase::kBegan;
        return false;
    };
    const auto flick = [] {
        press(0, {300, 150});
        moveTo(0, {260, 150});
        moveTo(0, {220, 150});
        Touches::release(0, {220, 150});
    };
    flick();
    const double released = place().x;
    Frame::advance();
    const double first = released - place().x;
    Frame::advance();
    const double second = released - first - place().x;
    EXPECT_GT(first, 20);
    EXPECT_NEAR(second, first * 0.9, 1e-6);
    press(1, {100, 100});
    press(2, {200, 100});
    EXPECT_EQ(taps, 1);  // neither who stops the map nor who joins him taps anything
    Touches::release(2, {200, 100});
    const Point stopped = place();
    Touches::release(1, {100, 100});
    Frame::advanceFor(500);
    EXPECT_EQ(place(), stopped);

    flick();
    Frame::advanceFor(3000);
    const Point rest = place();
    Frame::advanceFor(1000);
    EXPECT_EQ(place(), rest);
}

TEST_F(MapScrolling, GivesALittleAtABorderAndComesBack) {
    add({1000, 200});  // wider than the screen, but not as high
    expectNear(place(), {0, 50});
    press(0, {100, 100});
    moveTo(0, {110, 200});
    const double given = place().x;
    EXPECT_GT(given, 2);
    EXPECT_LT(given, 10);
    moveTo(0, {399, 200});
    EXPECT_LT(place().x, 48);
    EXPECT_EQ(place().y, 50);
    moveTo(0, {110, 200});  // the same place of the finger, the same place of the map
    EXPECT_NEAR(place().x, given, 1e-6);
    moveTo(0, {350, 200});
    Frame::advanceFor(300);
    Touches::release(0, {350, 200});
    double before = place().x;
    for (int frame = 0; frame < 30; ++frame) {
        Frame::advance();
        EXPECT_LE(place().x, before);
        before = place().x;
    }
    EXPECT_EQ(place(), Point(0, 50));

    // A flick against the border bounces softly.
    press(0, {100, 100});
    moveTo(0, {300, 100});
    Touches::release(0, {300, 100});
    double furthest = 0;
    for (int frame = 0; frame < 40; ++frame) {
        Frame::advance();
        furthest = std::max(furthest, place().x);
    }
    EXPECT_LT(furthest, 60);
    EXPECT_EQ(place().x, 0);
}

TEST_F(MapScrolling, ZoomsWithWhatLiesBetweenTheFingers) {
    add({2000, 2000});
    scroll->focusOnPoint({1000, 1000});
    Frame::advanceFor(1000);
    press(0, {100, 150});
    press(1, {200, 150});
    const Point left = mapPointAt({100, 150});
    const Point right = mapPointAt({200, 150});
    Touches::move(0, {90, 100});
    moveTo(1, {240, 100});
    expectNear(mapPointAt({90, 100}), left);
    expectNear(mapPointAt({240, 100}), right);
    EXPECT_NEAR(scroll->map().xScale, 1.5, 1e-9);

    moveTo(1, {390, 100});  // as far as the limit
    EXPECT_EQ(scroll->map().xScale, 2);
    // The finger that stays goes on moving the map without a jump.
    const Point held = mapPointAt({90, 100});
    Touches::release(1, {390, 100});
    Frame::advance();
    expectNear(mapPointAt({90, 100}), held);
    moveTo(0, {120, 130});
    expectNear(mapPointAt({120, 130}), held);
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
    Frame::advanceFor(22 * Frame::kDuration);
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
