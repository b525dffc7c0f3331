#include <gtest/gtest.h>

#include "game/World/BlockTiles.h"

TEST(BlockTiles, TilesThatFillACellHideTheLayersBelow) {
    const BlockTiles tiles({{"2", {{"79", "grass_mid00"}, {"73", "grass_border_top"}}},
                            {"7", {{"1", "path_topleft"}}},
                            {"5", {{"kHouse", "house"}}}});
    EXPECT_EQ(*tiles.getIcon("kHouse"), "house");
    EXPECT_EQ(tiles.getTile(kLayerType2, 0), nullptr);
    EXPECT_EQ(tiles.getTile(kLayerType3, 79), nullptr);

    const auto shown =
        visibleTiles(tiles, {{kLayerType2, {{73, 73}}}, {kLayerType2, {{73, 79}}}, {kLayerType7, {{1, 1}}}});
    EXPECT_TRUE(shown[0][0][0]);
    EXPECT_FALSE(shown[0][0][1]);  // covered by the grass of the next layer
    EXPECT_EQ(*shown[1][0][1], "grass_mid00");
    EXPECT_EQ(*shown[2][0][1], "path_topleft");  // a path lies on the grass
}
