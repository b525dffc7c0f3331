#include <gtest/gtest.h>

#include <algorithm>

#include "platform/Frame.h"
#include "platform/Screen.h"
#include "platform/Shape.h"
#include "zblibrary/scroll/MovingBackground.h"

namespace {

class MovingBackgroundTest : public testing::Test {
protected:
    MovingBackgroundTest() { Screen::setPixelSize({960, 640}); }  // 480 x 320 units

    // Returns images of these sizes. Each image is named after its index.
    static std::vector<MovingBackground::ImageInfo> images(std::vector<Size> sizes,
                                                           MovingBackground::Range gap = 0) {
        std::vector<MovingBackground::ImageInfo> all;
        for (const Size& size : sizes)
            all.push_back({.newImage =
                               [size, name = std::to_string(all.size())] {
                                   auto image = std::make_unique<Rectangle>(Rectangle::Params{.size = size});
                                   image->name = name;
                                   return image;
                               },
                           .offsetX = gap,
                           .offsetY = gap});
        return all;
    }

    // Returns "NAME:POSITION" for each image, from top to bottom or from left to right.
    static std::string show(const Group& strip, bool isVertical) {
        std::vector<std::pair<double, std::string>> all;
        for (const auto& child : strip.children())
            all.emplace_back(isVertical ? child->contentBounds().y : child->contentBounds().x, child->name);
        std::ranges::sort(all);
        std::string text;
        for (const auto& [place, name] : all)
            text += name + ":" + std::to_string(static_cast<int>(place)) + " ";
        return text;
    }
};

}  // namespace

TEST_F(MovingBackgroundTest, FillsTheScreenFromTheBottomOrTheRight) {
    const struct {
        Point sense;
        const char* strip;
    } cases[] = {
        {{0, 3}, "0:-180 1:-80 0:20 1:120 0:220 "},
        {{0, -1}, "0:-180 1:-80 0:20 1:120 0:220 "},
        {{-2, 0}, "1:-120 0:-20 1:80 0:180 1:280 0:380 "},
    };
    for (const auto& each : cases) {
        const MovingBackground strip({.images = images({{100, 100}, {100, 100}}), .sense = each.sense});
        EXPECT_EQ(show(strip, each.sense.y != 0), each.strip) << each.sense.x << " " << each.sense.y;
    }
}

TEST_F(MovingBackgroundTest, CoversTheScreenInBothDirections) {
    MovingBackground strip(
        {.images = images({{480, 100}, {480, 130}, {480, 70}}), .sense = {0, 1}, .velocity = 7});
    for (const double velocity : {7.0, -11.0, 400.0, -1500.0, 0.0, 3.0}) {
        for (int step = 0; step < 60; ++step) {
            strip.moveBackground(velocity);
            const Rect all = strip.box();
            ASSERT_LE(all.y, 0) << velocity << " " << step;
            ASSERT_GE(all.bottom(), 320) << velocity << " " << step;
            double height = 0;
            for (const auto& child : strip.children()) height += child->height();
            ASSERT_NEAR(height, all.height, 1e-6) << velocity << " " << step;
            ASSERT_LE(strip.children().size(), 7U);
        }
    }
}

TEST_F(MovingBackgroundTest, LeavesAGapAfterEachImage) {
    MovingBackground strip({.images = images({{100, 100}}, {10, 20}), .sense = {1, 0}, .velocity = 5});
    for (int step = 0; step < 500; ++step) strip.moveBackground();
    std::vector<double> positions;
    for (const auto& child : strip.children()) positions.push_back(child->contentBounds().x);
    std::ranges::sort(positions);
    ASSERT_GE(positions.size(), 4U);
    for (size_t i = 1; i < positions.size(); ++i) {
        EXPECT_GE(positions[i] - positions[i - 1], 110);
        EXPECT_LE(positions[i] - positions[i - 1], 120);
    }
}

TEST_F(MovingBackgroundTest, ContinuesIfOtherCodeRemovesAnImage) {
    MovingBackground strip({.images = images({{100, 100}}), .sense = {0, 1}, .velocity = 7});
    strip.children()[1]->remove();
    strip.children().back()->remove();
    Frame::advance();  // destroys them
    for (int step = 0; step < 100; ++step) strip.moveBackground();
    EXPECT_LE(strip.box().y, 0);
    EXPECT_GE(strip.box().bottom(), 320);
}

TEST_F(MovingBackgroundTest, ThrowsOnInvalidParameters) {
    EXPECT_THROW(MovingBackground({.sense = {0, 1}}), std::invalid_argument);
    EXPECT_THROW(MovingBackground({.images = images({{9, 9}}), .sense = {1, 1}}), std::invalid_argument);
    EXPECT_THROW(MovingBackground({.images = images({{9, 9}}), .sense = {0, 0}}), std::invalid_argument);
    EXPECT_THROW(MovingBackground({.images = images({{9, 9}}, -9), .sense = {0, 1}}), std::invalid_argument);
    EXPECT_THROW(MovingBackground({.images = {{}}, .sense = {0, 1}}), std::invalid_argument);
}

TEST_F(MovingBackgroundTest, BuildsNothingAtScaleZero) {
    MovingBackground strip({.images = images({{100, 100}}), .sense = {0, 1}});
    const size_t count = strip.children().size();
    strip.scaleTo(0);
    strip.moveBackground(-150);
    EXPECT_EQ(strip.children().size(), count);
}
