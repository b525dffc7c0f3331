/*
 * Checks how content is fitted into a number of pixels, and how large a window is on a display.
 * Both are calculations on sizes, so no window is opened. The content size is static state of
 * `Screen`: it is configured before a geometry is computed, and set back at the end for the tests
 * that follow.
 */
#include <gtest/gtest.h>

#include "platform/Screen.h"
#include "platform/Window.h"

TEST(Screen, FitsAndCentresTheContent) {
    const struct {
        Size pixels, content;
        double scale;
        Rect visible;
        std::string_view suffix;
    } cases[] = {
        {{480, 320}, {480, 320}, 1, {0, 0, 480, 320}, ""},
        {{1136, 640}, {480, 320}, 2, {-44, 0, 568, 320}, "-ipad"},
        {{640, 1136}, {320, 480}, 2, {0, -44, 320, 568}, "-ipad"},
        {{900, 640}, {480, 320}, 1.875, {0, -10.6666667, 480, 341.3333333}, "-ipad"},
        {{1024, 768}, {480, 320}, 2.1333333, {0, -20, 480, 360}, "-ipad"},
        {{1920, 1080}, {480, 320}, 3.375, {-44.4444444, 0, 568.8888889, 320}, "-ipadhd"},
        {{2048, 1536}, {480, 320}, 4.2666667, {0, -20, 480, 360}, "-ipadhd"},
    };
    // The scale is the smaller ratio of the two sides, and the rest is split evenly. For 1136 x
    // 640 it is min(1136 / 480, 640 / 320) = 2. That shows 1136 / 2 = 568 units, so the visible
    // area starts at (480 - 568) / 2 = -44.
    for (const auto& each : cases) {
        SCOPED_TRACE(testing::Message() << each.pixels.width << " x " << each.pixels.height);
        Screen::configure(each.content);
        const Screen::Geometry found = Screen::geometryFor(each.pixels);
        EXPECT_NEAR(found.scale, each.scale, 1e-6);
        EXPECT_NEAR(found.visible.x, each.visible.x, 1e-6);
        EXPECT_NEAR(found.visible.y, each.visible.y, 1e-6);
        EXPECT_NEAR(found.visible.width, each.visible.width, 1e-6);
        EXPECT_NEAR(found.visible.height, each.visible.height, 1e-6);
        EXPECT_EQ(found.suffix, each.suffix);
    }
    Screen::configure({480, 320});
}

TEST(Window, FitsOnEveryDisplay) {
    for (const Size phone : {Size{1136, 640}, Size{640, 1136}})
        for (const Size display : {Size{1024, 768}, Size{768, 1024}, Size{1280, 690}, Size{1366, 728},
                                   Size{1920, 1040}, Size{3840, 2160}}) {
            SCOPED_TRACE(testing::Message() << phone.width << " wide on " << display.width);
            const Size window = Window::fittedSize(display, phone);
            constexpr double kFrame = 30;
            EXPECT_LE(window.width, display.width - kFrame);
            EXPECT_LE(window.height, display.height - kFrame);
            // The window must not be tiny either. On 3840 x 2160, a phone of 1136 x 640 would fill
            // just 0.3 of each side, so it has to be enlarged.
            EXPECT_GE(std::max(window.width / display.width, window.height / display.height), 0.6);
            EXPECT_NEAR(window.width / window.height, phone.width / phone.height, 0.01);
        }
    // If the phone's own size fits, it is kept unchanged.
    EXPECT_EQ(Window::fittedSize({1366, 728}, {1136, 640}), (Size{1136, 640}));
}
