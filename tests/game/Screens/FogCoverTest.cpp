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

Point borderAfter(Place place) { return middleOf(place, kCell) + Point{kCellSize / 2 - 0.01, 0}; }

}  // namespace

TEST(FogCover, ThinsOutTowardsOpenLandButNotAtAShore) {
    const FogCover fog(strip());
    const auto onLand = [&](Point point) { return fog.at(point, FogCover::Sea::kIgnored); };
    EXPECT_EQ(onLand(middleOf(kNextToOpen, kCell)), 1);
    EXPECT_NEAR(onLand(borderAfter(kNextToOpen) - Point{kCellSize / 4, 0}), 0.5, 0.01);
    EXPECT_NEAR(onLand(borderAfter(kNextToOpen)), 0, 0.01);
    EXPECT_EQ(onLand(middleOf(kOpen, kCell)), 0);
    EXPECT_NEAR(onLand(borderAfter(kAtShore)), 1, 0.01);
    EXPECT_NEAR(fog.at(borderAfter(kAtShore), FogCover::Sea::kOpen), 0, 0.01);
}

TEST(FogCover, TellsWhereItIsTheSameAllOver) {
    const FogCover fog(strip());
    const auto evenlyOver = [&](Place place, FogCover::Sea sea) {
        return fog.evenlyOver({(place.col - 1) * kCellSize, 0, kCellSize, kCellSize}, sea);
    };
    EXPECT_EQ(evenlyOver(kHidden, FogCover::Sea::kIgnored), 1);
    EXPECT_EQ(evenlyOver(kNextToOpen, FogCover::Sea::kIgnored), std::nullopt);
    EXPECT_EQ(evenlyOver(kSea, FogCover::Sea::kIgnored), 1);  // what stands out over it from the shore
    EXPECT_EQ(evenlyOver(kSea, FogCover::Sea::kOpen), std::nullopt);
}

TEST(FogCover, LiftsSlowlyAndTakesTheEdgeOfItsNeighboursAlong) {
    FogCover fog(strip());
    fog.lift(kNextToOpen);
    Frame::advanceFor(200);
    const double left = fog.over(kNextToOpen);
    EXPECT_GT(left, 0);
    EXPECT_LT(left, 1);
    EXPECT_NEAR(fog.at(borderAfter(kHidden), FogCover::Sea::kIgnored), left, 0.01);
    EXPECT_EQ(fog.over(kHidden), 1);
    Frame::advanceFor(400);
    EXPECT_EQ(fog.over(kNextToOpen), 0);
}
