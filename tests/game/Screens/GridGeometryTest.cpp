#include <gtest/gtest.h>

#include "game/Screens/ScreenGame2/GridGeometry.h"

TEST(GridGeometry, FindsCellsAndTheirMiddles) {
    const GridGeometry grid{.columns = 6, .rows = 15, .blockSize = {52, 52}};
    EXPECT_EQ(grid.size(), (Size{312, 780}));
    EXPECT_EQ(grid.positionForCoordinates({.col = 2, .row = 3}), (Point{78, 130}));
    EXPECT_EQ(grid.coordinatesForPosition({78, 130}), (Place{.col = 2, .row = 3}));
    for (const auto& [x, column] : {std::pair{52.0, 1}, {52.01, 2}, {0.0, 0}, {-1.0, 0}, {-53.0, -1}})
        EXPECT_EQ(grid.coordinatesForPosition({x, 1}).col, column) << x;
    EXPECT_TRUE(grid.contains({6, 15}));
    EXPECT_FALSE(grid.contains({0, 1}));
    EXPECT_FALSE(grid.contains({6, 16}));
}
