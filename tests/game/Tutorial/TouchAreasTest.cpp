#include <gtest/gtest.h>

#include "game/Tutorial/TouchAreas.h"
#include "platform/Frame.h"
#include "platform/Screen.h"
#include "platform/Shape.h"
#include "platform/Stage.h"

TEST(TouchAreas, LetsTouchesThroughOnlyInItsAreas) {
    int below = 0, own = 0;
    const Rect screen = Screen::geometry().visible;
    auto& sheet = Stage::scenes().add<Rectangle>({.size = {screen.width, screen.height}});
    sheet.moveTo(screen.center());
    sheet.onTouch = [&](const Touch&) { return ++below, true; };
    const auto drag = [&](Point from, Point to) {
        below = own = 0;
        Touches::press(0, from);
        Touches::move(0, to);
        Touches::release(0, to);
    };
    auto& areas = Stage::top().add<TouchAreas>(
        {.areas = {{{100, 100}, {40, 20}},
                   {{130, 100}, {40, 20}, [&](const Touch&) { return ++own, true; }}}});
    const struct {
        Point from, to;
        int below, own;
    } cases[] = {
        {{85, 100}, {85, 100}, 3, 0},    // inside an area
        {{79, 100}, {79, 100}, 0, 0},    // outside
        {{85, 100}, {200, 200}, 3, 0},   // from inside to outside
        {{200, 200}, {85, 100}, 2, 0},   // from outside to inside
        {{115, 100}, {115, 100}, 0, 3},  // where the later area covers the earlier one
    };
    for (const auto& c : cases) {
        drag(c.from, c.to);
        EXPECT_EQ(below, c.below) << c.from.x;
        EXPECT_EQ(own, c.own) << c.from.x;
    }
    areas.remove();
    drag({200, 200}, {200, 200});
    EXPECT_EQ(below, 3);
    sheet.remove();
    Frame::advance();
}
