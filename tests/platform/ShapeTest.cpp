/*
 * Draws shapes and masks, and samples pixels on both sides of their edges. Colours are compared as
 * three digits from 0 to 9, so a channel is rounded to ninths: 0.6 becomes 5. Several tests draw
 * more than once and change the same nodes in between, which also shows that fills, masks and
 * transforms can be changed after the first frame. Their later expectations depend on the state
 * that the earlier steps left behind.
 */
#include "platform/Mask.h"
#include "platform/Picture.h"
#include "platform/Shape.h"
#include "support/RenderingTest.h"

namespace {

const Color kRed{1, 0, 0, 1};
const Color kGreen{0, 1, 0, 1};

}  // namespace

TEST_F(RenderingTest, ShapesFillTheirOutline) {
    // A corner radius of half the side turns the square into a circle, so it is checked with the
    // same points as the real circle beside it.
    stage.add<Rectangle>({.size = {40, 40}, .cornerRadius = 20, .fill = kRed}).moveTo({50, 50});
    stage.add<Circle>({.radius = 20, .fill = kRed}).moveTo({150, 50});
    // An L with anticlockwise corners.
    stage.add<Polygon>({.corners = {{0, 0}, {0, 40}, {40, 40}, {40, 20}, {20, 20}, {20, 0}}, .fill = kRed})
        .moveTo({250, 50});
    auto& line = stage.add<Line>({.points = {{-20, 0}, {20, 0}}, .width = 6});
    line.tint = kRed;
    line.moveTo({350, 50});
    draw();
    for (const int x : {50, 150}) {
        EXPECT_EQ(colorAt(x, 32) + colorAt(x, 67) + colorAt(x - 18, 50) + colorAt(x + 17, 50),
                  "900900900900");
        // These points are inside the square of 40 x 40, but more than 20 away from the centre.
        EXPECT_EQ(colorAt(x - 16, 34) + colorAt(x + 16, 66), "000000") << "round corners";
    }
    // The L covers 230 to 270 horizontally and 30 to 70 vertically. The last point is just inside
    // the inner corner at 250, 50, and 265, 35 is in the notch.
    EXPECT_EQ(colorAt(235, 35) + colorAt(235, 65) + colorAt(265, 65) + colorAt(252, 52), "900900900900");
    EXPECT_EQ(colorAt(265, 35), "000");
    EXPECT_EQ(colorAt(350, 48) + colorAt(350, 51), "900900");
    // A width of 6 reaches from 47 to 53. The line starts at 330 and isn't extended beyond its
    // end.
    EXPECT_EQ(colorAt(350, 45) + colorAt(350, 54) + colorAt(328, 50), "000000000");
}

TEST_F(RenderingTest, SlantedEdgesAreSmooth) {
    stage.add<Rectangle>({.size = {100, 100}, .fill = Color{}}).moveTo({100, 100});
    stage.children()[0]->rotation = 45;
    draw();
    int soft = 0;
    // The upper left edge runs along x + y = 129 and crosses about 50 of these rows. Pixels that
    // are neither black nor white are partly covered.
    for (int y = 40; y < 90; ++y)
        for (int x = 40; x < 100; ++x) soft += colorAt(x, y) != "000" && colorAt(x, y) != "999";
    EXPECT_GT(soft, 30);
}

TEST_F(RenderingTest, GradientsRunInTheirDirection) {
    const struct {
        Gradient::Towards towards;
        Point from, to;
    } cases[] = {{Gradient::Towards::kUp, {100, 149}, {100, 51}},
                 {Gradient::Towards::kDown, {100, 51}, {100, 149}},
                 {Gradient::Towards::kLeft, {149, 100}, {51, 100}},
                 {Gradient::Towards::kRight, {51, 100}, {149, 100}}};
    auto& shape = stage.add<Rectangle>({.size = {100, 100}});
    shape.moveTo({100, 100});
    for (const auto& each : cases) {
        shape.setFill(Gradient{kRed, kGreen, each.towards});
        draw();
        EXPECT_EQ(colorAt(static_cast<int>(each.from.x), static_cast<int>(each.from.y)), "900");
        EXPECT_EQ(colorAt(static_cast<int>(each.to.x), static_cast<int>(each.to.y)), "090");
        // A third of the way from red to green is 2/3 red and 1/3 green, which gives the digits 6
        // and 3.
        const Point third = each.from + (each.to - each.from) * (1.0 / 3);
        EXPECT_EQ(colorAt(static_cast<int>(third.x), static_cast<int>(third.y)), "630");
    }
    shape.setFill(Gradient{});
    draw();
    // The default gradient runs from white at the bottom to black at the top.
    EXPECT_EQ(colorAt(100, 149) + colorAt(100, 51), "999000");
}

TEST_F(RenderingTest, TilesRepeatAndMove) {
    writePicture("tile.png", {"rg", "bw"}, 16);
    auto& shape =
        stage.add<Rectangle>({.size = {100, 100}, .fill = Tiles{.image = "tile.png", .size = {20, 20}}});
    shape.moveTo({50, 50});
    draw();
    // A tile of 20 x 20 units shows four colours of 10 x 10. The point 45, 85 is 5, 5 in its tile
    // and so red again; 95, 95 is 15, 15 and white.
    EXPECT_EQ(colorAt(5, 5) + colorAt(45, 85) + colorAt(15, 5) + colorAt(95, 95), "900900090999");
    // The offset is a fraction of a tile: half a tile is 10 units, which swaps red and green.
    shape.tilesOffset = {0.5, 0};
    draw();
    EXPECT_EQ(colorAt(5, 5) + colorAt(15, 5), "090900");
}

TEST_F(RenderingTest, AdditiveColoursAreAdded) {
    stage.add<Rectangle>({.size = {100, 100}, .fill = kRed}).moveTo({50, 50});
    auto& light = stage.add<Rectangle>({.size = {50, 50}, .fill = Color{0, 1, 0, 0.6f}});
    light.moveTo({50, 50});
    draw();
    // Normal blending keeps 0.4 of the red (3.6, rounded to 4) and adds 0.6 of the green (5.4,
    // rounded to 5). Additive blending keeps the red completely.
    EXPECT_EQ(colorAt(50, 50), "450");
    light.blend = Blend::kAdditive;
    draw();
    EXPECT_EQ(colorAt(50, 50), "950");
}

TEST_F(RenderingTest, TintAndAlphaAreMultipliedWithThoseOfTheParents) {
    auto& outer = stage.add<Group>();
    outer.alpha = 0.5;
    outer.tint = {1, 1, 0, 1};
    auto& inner = outer.add<Rectangle>({.size = {100, 100}, .fill = Color{}});
    inner.alpha = 0.5;
    inner.tint = {0, 1, 1, 1};
    draw();
    // The tints multiply to pure green, and the alphas to 0.25. A quarter of 9 is 2.25, rounded to
    // 2.
    EXPECT_EQ(colorAt(10, 10), "020");
}

TEST_F(RenderingTest, MasksCanBeRotatedAndNested) {
    auto& outer = stage.add<Group>();
    outer.mask = Mask::rectangle({-20, -40, 40, 80});
    outer.moveTo({100, 100});
    outer.add<Rectangle>({.size = {200, 200}, .fill = kRed});
    draw();
    EXPECT_EQ(colorAt(81, 100) + colorAt(118, 100) + colorAt(100, 61) + colorAt(100, 138), "900900900900");
    EXPECT_EQ(colorAt(79, 100) + colorAt(121, 100) + colorAt(100, 59) + colorAt(100, 141), "000000000000");
    // The content is 200 x 200, but its bounds end at the mask.
    EXPECT_EQ(outer.contentBounds(), (Rect{80, 60, 40, 80}));

    // The mask turns with its group: its visible area is now 80 wide and 40 high, from 60 to 140
    // and from 80 to 120.
    outer.rotation = 90;
    outer.xScale = -1;
    auto& inner = outer.add<Group>();
    inner.mask = Mask::rectangle({-10, -100, 20, 200});
    inner.add<Rectangle>({.size = {200, 200}, .fill = kGreen});
    draw();
    EXPECT_EQ(colorAt(62, 118) + colorAt(138, 82), "900900");
    // The inner mask is 20 wide before the rotation, so it becomes a band from 90 to 110
    // vertically. Below it, the red of the outer group remains visible.
    EXPECT_EQ(colorAt(62, 109) + colorAt(62, 111), "090900") << "nested masks";
    EXPECT_EQ(colorAt(58, 100) + colorAt(100, 122), "000000");
}

TEST_F(RenderingTest, MasksKeepTheirSizeWhenTheirContentIsScaled) {
    // The mask is 60 x 40 with a hole in the middle of its lower row. Around 100, 100 it covers 70
    // to 130 and 80 to 120, and the hole 90 to 110 and 100 to 120.
    writePicture("mask.png", {"www", "w.w"}, 20);
    auto& group = stage.add<Group>();
    group.moveTo({100, 100});
    group.mask = Mask::load("mask.png");
    auto& fill = group.add<Rectangle>({.size = {2, 100}, .fill = kRed});
    fill.anchor = {0, 0.5};
    fill.x = -30;
    for (const double scale : {15, 40}) {
        fill.xScale = scale;
        draw();
        EXPECT_EQ(colorAt(71, 81) + colorAt(71, 119), "900900");
        EXPECT_EQ(colorAt(100, 110) + colorAt(71, 79) + colorAt(71, 121) + colorAt(131, 100), "000000000000")
            << scale;
        // The fill starts at 70 and is 2 * 15 = 30 or 2 * 40 = 80 wide, so it reaches 128 just
        // with the larger scale.
        EXPECT_EQ(colorAt(128, 90), scale == 40 ? "900" : "000");
    }
    EXPECT_FALSE(group.mask->isVisibleAt({0, 10}));
    EXPECT_TRUE(group.mask->isVisibleAt({0, -10}));
    EXPECT_EQ(group.box(), (Rect{-30, -20, 60, 40})) << "hidden areas don't count";
    fill.x = -300;
    EXPECT_TRUE(group.box().isEmpty());
    fill.x = -30;

    auto& inner = group.add<Group>();
    inner.mask = Mask::load("mask.png");
    inner.mask->x = 40;
    inner.mask->xScale = 2;
    inner.add<Rectangle>({.size = {200, 200}, .fill = kGreen});
    draw();
    // The inner mask is 120 wide and starts at 80; its hole starts at 120. At 79 and in the hole
    // at 121 the red fill shows through, and at 81 the green covers it.
    EXPECT_EQ(colorAt(79, 90) + colorAt(81, 90) + colorAt(121, 110), "900090900") << "nested masks";
}

TEST_F(RenderingTest, NarrowMasksShowLittleAndEmptyMasksNothing) {
    stage.add<Rectangle>({.size = {200, 100}, .fill = Color{1, 0, 0}}).moveTo({100, 50});
    stage.mask = Mask::rectangle({0, 0, 10, 100});
    draw();
    EXPECT_EQ(colorAt(5, 50), "900");
    EXPECT_EQ(colorAt(20, 50), "000");
    stage.mask = Mask::rectangle({0, 0, 0, 100});
    draw();
    // A mask without any width hides everything, even at its own edge. It must not be treated like
    // no mask at all.
    EXPECT_EQ(colorAt(0, 50), "000");
    EXPECT_EQ(colorAt(100, 50), "000");
    EXPECT_FALSE(stage.mask->isVisibleAt({0, 50}));
}

TEST_F(RenderingTest, MissingMasksShowEverything) {
    testing::internal::CaptureStderr();
    stage.mask = Mask::load("no-mask.png");
    EXPECT_NE(testing::internal::GetCapturedStderr().find("no-mask.png"), std::string::npos);
    // A null mask means that nothing is hidden, so a missing file doesn't make the content
    // disappear.
    EXPECT_EQ(stage.mask, nullptr);
}
