#include "platform/Frame.h"
#include "platform/Stage.h"
#include "support/RenderingTest.h"
#include "zblibrary/scroll/ParallaxGroup.h"

namespace {

// The cells show three images in turn: red, green and blue.
class ParallaxGroupTest : public RenderingTest {
protected:
    void SetUp() override {
        RenderingTest::SetUp();
        for (const char* color : {"r", "g", "b"}) writePicture(std::string(color) + ".png", {color}, 8);
    }

    static GridImageInfo cell(const std::string& color, Size size = {100, 100}) {
        return {.image = {.image = color + ".png", .size = size}};
    }
    static GridStyle row(Size size = {100, 100}) {
        return {.images = {{cell("r", size), cell("g", size), cell("b", size)}}, .size = size};
    }
    static double leftmost(const Group& group) {
        double x = 1e9;
        for (const auto& child : group.children()) x = std::min(x, child->contentBounds().x);
        return x;
    }
};

}  // namespace

TEST_F(ParallaxGroupTest, RepeatsImagesInBothDirections) {
    auto& group = stage.add<Group>();
    GridController grid(group, row());
    const struct {
        GridCell cell;
        int column;
    } cases[] = {{{1, 1}, 1}, {{3, 1}, 3}, {{4, 1}, 1}, {{0, 1}, 3}, {{-2, -7}, 1}, {{-3, 9}, 3}};
    for (const auto& each : cases)
        EXPECT_EQ(grid.imageIndexForIndex(each.cell), GridCell(each.column, 1)) << each.cell.column;
    EXPECT_EQ(grid.indexForPosition({-1, 250}), GridCell(0, 3));
    EXPECT_EQ(grid.positionForIndex({0, 3}), Point(-50, 250));

    draw();
    EXPECT_EQ(colorAt(50, 50) + colorAt(150, 50) + colorAt(250, 50) + colorAt(350, 250), "900090009900");
    group.x = -1000;  // moves by ten cells at once
    grid.update();
    draw();
    EXPECT_EQ(colorAt(50, 50) + colorAt(450, 310), "090009");
    EXPECT_LE(group.children().size(), 6U * 5U);
}

TEST_F(ParallaxGroupTest, BuildsNothingWhenTheGroupIsTiny) {
    auto& group = stage.add<Group>();
    GridController grid(group, row());
    const size_t before = grid.items().size();
    group.scaleTo(0.001);
    grid.update();
    grid.update();
    EXPECT_LE(grid.items().size(), before);
}

TEST_F(ParallaxGroupTest, EndsInADirectionWithoutLoop) {
    GridStyle style = row();
    style.loops = {.x = true, .y = false};
    auto& group = stage.add<Group>();
    GridController grid(group, style);
    EXPECT_EQ(grid.imageIndexForIndex({5, 2}), std::nullopt);
    EXPECT_EQ(grid.items().size(), 6U) << "a row, with the cells that touch the screen's edges";
    group.y = 100;
    grid.update();
    draw();
    EXPECT_EQ(colorAt(50, 50) + colorAt(50, 150) + colorAt(50, 250), "000900000");
}

TEST_F(ParallaxGroupTest, BuildsEachCellOnceWhateverTheOffsetOfItsImage) {
    int built = 0;
    GridStyle style{.lastImage = {2, 1},
                    .getImageForCoordinates =
                        [&](GridCell image) {
                            ++built;
                            if (image.column == 2) return GridImageInfo{};  // an empty cell
                            GridImageInfo info = cell("r", {10, 10});
                            info.offset = {80, 0};
                            return info;
                        },
                    .getZIndexForItem = [](Node&, GridCell) { return 0; },
                    .size = {100, 320},
                    .loops = {.x = true, .y = false}};
    auto& group = stage.add<Group>();
    GridController grid(group, style);
    const int first = built;
    EXPECT_EQ(group.children().size(), 3U);
    for (int i = 0; i < 10; ++i) grid.update();
    EXPECT_EQ(built, first);
    for (int i = 0; i < 100; ++i) {
        group.x -= 10;
        grid.update();
    }
    EXPECT_EQ(built, first + 10);
    grid.finish();
    EXPECT_TRUE(group.children().empty());
    grid.loadCoordinate({1000, 0});
    EXPECT_TRUE(group.children().empty());
    grid.update();
    EXPECT_EQ(group.children().size(), 3U);
}

TEST_F(ParallaxGroupTest, MovesEachLayerByItsFactor) {
    auto& parallax = stage.add<ParallaxGroup>(
        {.layers = {{.grid = {.images = {{cell("r", {20, 20})}}, .size = {240, 160}}, .offset = {0, 20}},
                    {.grid = row({160, 320}), .velocityFactor = 0.5},
                    {.grid = row({160, 320}), .velocityFactor = {0, 1}}}});
    ASSERT_EQ(parallax.children().size(), 3U);
    const Node& front = *parallax.children()[2];
    const Node& middle = *parallax.children()[1];
    const Node& back = *parallax.children()[0];
    EXPECT_EQ(front.position(), Point(0, 20));
    parallax.move({-40, 10});
    EXPECT_EQ(front.position(), Point(-40, 30));
    EXPECT_EQ(middle.position(), Point(-20, 5));
    EXPECT_EQ(back.position(), Point(0, 10));

    parallax.setPosition({100, 0});
    EXPECT_EQ(front.localToContent({0, 0}), Point(60, 30));
    EXPECT_EQ(middle.localToContent({0, 0}), Point(30, 5));
    EXPECT_EQ(back.localToContent({0, 0}), Point(0, 10)) << "stays where it is on the screen";
    draw();
    EXPECT_EQ(colorAt(420, 110) + colorAt(40, 300) + colorAt(200, 300), "900900090");

    Frame::advance();
    EXPECT_EQ(front.x, -40);
    parallax.start();
    Frame::advance();
    Frame::advance();
    EXPECT_EQ(front.x, -42);
    parallax.velocity = 3;
    Frame::advance();
    EXPECT_EQ(front.x, -45);
    parallax.stop();
    Frame::advance();
    EXPECT_EQ(front.x, -45);

    parallax.loadPosition({500, 0});
    EXPECT_TRUE(middle.box().isEmpty());
    parallax.move({0, 0});
    EXPECT_FALSE(middle.box().isEmpty());
}
