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

Point borderAfter(CellCoord coord) { return cellCenter(coord, kCellSize) + Point{kCellSide / 2 - 0.01, 0}; }

}  // namespace

TEST(FogDensity, FadesAtOpenLandAndAtTheSeaOnlyIfTheSeaCountsAsOpen) {
    const FogDensity fog(strip());
    const auto onLand = [&](Point point) { return fog.densityAt(point, FogDensity::Sea::kIgnored); };
    EXPECT_EQ(onLand(cellCenter(kNextToOpen, kCellSize)), 1);
    EXPECT_NEAR(onLand(borderAfter(kNextToOpen) - Point{kCellSide / 4, 0}), 0.5, 0.01);
    EXPECT_NEAR(onLand(borderAfter(kNextToOpen)), 0, 0.01);
    EXPECT_EQ(onLand(cellCenter(kOpen, kCellSize)), 0);
    EXPECT_NEAR(onLand(borderAfter(kAtShore)), 1, 0.01);
    EXPECT_NEAR(fog.densityAt(borderAfter(kAtShore), FogDensity::Sea::kOpen), 0, 0.01);
}

TEST(FogDensity, ReturnsOneDensityOnlyForUniformAreas) {
    const FogDensity fog(strip());
    const auto densityOver = [&](CellCoord coord, FogDensity::Sea sea) {
        return fog.uniformDensity({(coord.col - 1) * kCellSide, 0, kCellSide, kCellSide}, sea);
    };
    EXPECT_EQ(densityOver(kHidden, FogDensity::Sea::kIgnored), 1);
    EXPECT_EQ(densityOver(kNextToOpen, FogDensity::Sea::kIgnored), std::nullopt);
    EXPECT_EQ(densityOver(kSea, FogDensity::Sea::kIgnored), 1);  // for shore images that overlap the sea
    EXPECT_EQ(densityOver(kSea, FogDensity::Sea::kOpen), std::nullopt);
}

TEST(FogDensity, LiftsGraduallyTogetherWithTheEdgesOfNeighbouringCells) {
    FogDensity fog(strip());
    fog.lift(kNextToOpen);
    Frame::advanceFor(200);
    const double remaining = fog.densityOfCell(kNextToOpen);
    EXPECT_GT(remaining, 0);
    EXPECT_LT(remaining, 1);
    EXPECT_NEAR(fog.densityAt(borderAfter(kHidden), FogDensity::Sea::kIgnored), remaining, 0.01);
    EXPECT_EQ(fog.densityOfCell(kHidden), 1);
    Frame::advanceFor(400);
    EXPECT_EQ(fog.densityOfCell(kNextToOpen), 0);
}
