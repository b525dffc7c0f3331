#include <gtest/gtest.h>

#include "game/Screens/ScreenGame/ContinentCells.h"
#include "game/Screens/ScreenGame/FogDensity.h"
#include "platform/Frame.h"

namespace {

constexpr CellCoord kHidden{1, 1}, kNextToOpen{2, 1}, kOpen{3, 1}, kAtShore{4, 1}, kSea{5, 1};

ContinentConfiguration strip() {
    return {.backgroundLayers = {{kLayerType4, {{0, 0, 0, 0, 155}}}},
            .explorationLayer = {kLayerType5, {{0, 0, 0, 0, 0}}},
            .explorationLayerState = {
                {kBlockStateIdle, kBlockStateIdle, kBlockStateEmpty, kBlockStateIdle, kBlockStateEmpty}}};
}

Point borderAfter(CellCoord place) { return cellCenter(place, kCell) + Point{kCellSize / 2 - 0.01, 0}; }

}  // namespace

TEST(FogDensity, ThinsOutTowardsOpenLandButNotAtAShore) {
    const FogDensity fog(strip());
    const auto onLand = [&](Point point) { return fog.densityAt(point, FogDensity::Sea::kIgnored); };
    EXPECT_EQ(onLand(cellCenter(kNextToOpen, kCell)), 1);
    EXPECT_NEAR(onLand(borderAfter(kNextToOpen) - Point{kCellSize / 4, 0}), 0.5, 0.01);
    EXPECT_NEAR(onLand(borderAfter(kNextToOpen)), 0, 0.01);
    EXPECT_EQ(onLand(cellCenter(kOpen, kCell)), 0);
    EXPECT_NEAR(onLand(borderAfter(kAtShore)), 1, 0.01);
    EXPECT_NEAR(fog.densityAt(borderAfter(kAtShore), FogDensity::Sea::kOpen), 0, 0.01);
}

TEST(FogDensity, TellsWhereItIsTheSameAllOver) {
    const FogDensity fog(strip());
    const auto evenlyOver = [&](CellCoord place, FogDensity::Sea sea) {
        return fog.uniformDensity({(place.col - 1) * kCellSize, 0, kCellSize, kCellSize}, sea);
    };
    EXPECT_EQ(evenlyOver(kHidden, FogDensity::Sea::kIgnored), 1);
    EXPECT_EQ(evenlyOver(kNextToOpen, FogDensity::Sea::kIgnored), std::nullopt);
    EXPECT_EQ(evenlyOver(kSea, FogDensity::Sea::kIgnored), 1);  // what stands out over it from the shore
    EXPECT_EQ(evenlyOver(kSea, FogDensity::Sea::kOpen), std::nullopt);
}

TEST(FogDensity, LiftsSlowlyAndTakesTheEdgeOfItsNeighboursAlong) {
    FogDensity fog(strip());
    fog.lift(kNextToOpen);
    Frame::advanceFor(200);
    const double left = fog.densityOfCell(kNextToOpen);
    EXPECT_GT(left, 0);
    EXPECT_LT(left, 1);
    EXPECT_NEAR(fog.densityAt(borderAfter(kHidden), FogDensity::Sea::kIgnored), left, 0.01);
    EXPECT_EQ(fog.densityOfCell(kHidden), 1);
    Frame::advanceFor(400);
    EXPECT_EQ(fog.densityOfCell(kNextToOpen), 0);
}
