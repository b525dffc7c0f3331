#include <gtest/gtest.h>

#include "game/Screens/ScreenGame/ContinentCells.h"
#include "game/Screens/ScreenGame/FogCover.h"
#include "platform/Frame.h"

namespace {

constexpr Place kHidden{1, 1}, kNextToOpen{2, 1}, kOpen{3, 1}, kAtShore{4, 1}, kSea{5, 1};

ContinentConfiguration strip() {
    return {.backgroundLayers = {{kLayerType4, {{0, 0, 0, 0, 155}}}},
            .explorationLayer = {kLayerType5, {{0, 0, 0, 0, 0}}},
            .explorationLayerState = {
                {kBlockStateIdle, kBlockStateIdle, kBlockStateEmpty, kBlockStateIdle, kBlockStateEmpty}}};
}

Point borderAfter(Place place) { return positionForCoordinates(place) + Point{kCellSize / 2 - 0.01, 0}; }

}  // namespace

TEST(FogCover, ThinsOutTowardsOpenLandButNotAtAShore) {
    const FogCover fog(strip());
    EXPECT_TRUE(fog.isEven(kHidden));
    EXPECT_FALSE(fog.isEven(kNextToOpen));
    EXPECT_EQ(fog.at(positionForCoordinates(kNextToOpen)), 1);
    EXPECT_NEAR(fog.at(borderAfter(kNextToOpen)), 0, 0.01);
    EXPECT_EQ(fog.at(positionForCoordinates(kOpen)), 0);
    EXPECT_NEAR(fog.at(borderAfter(kOpen)), 0, 0.01);
    EXPECT_EQ(fog.at(borderAfter(kAtShore)), 1);
    EXPECT_EQ(fog.over(kSea), 0);
}

TEST(FogCover, LiftsSlowlyAndTakesTheEdgeOfItsNeighboursAlong) {
    FogCover fog(strip());
    fog.lift(kNextToOpen);
    Frame::advanceFor(200);
    const double left = fog.over(kNextToOpen);
    EXPECT_GT(left, 0);
    EXPECT_LT(left, 1);
    EXPECT_NEAR(fog.at(borderAfter(kHidden)), left, 0.01);
    EXPECT_EQ(fog.over(kHidden), 1);
    Frame::advanceFor(400);
    EXPECT_EQ(fog.over(kNextToOpen), 0);
}
