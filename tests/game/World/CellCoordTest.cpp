#include <gtest/gtest.h>

#include "game/World/CellCoord.h"

TEST(CellCoord, ConvertsBetweenCellsAndPositions) {
    constexpr Size kCell{52, 52};
    EXPECT_EQ(cellCenter({.col = 2, .row = 3}, kCell), (Point{78, 130}));
    EXPECT_EQ(cellAt({78, 130}, kCell), (CellCoord{.col = 2, .row = 3}));
    for (const auto& [x, column] : {std::pair{52.0, 1}, {52.01, 2}, {0.0, 0}, {-1.0, 0}, {-53.0, -1}})
        EXPECT_EQ(cellAt({x, 1}, kCell).col, column) << x;
    const Matrix<int> map(15, std::vector<int>(6));
    EXPECT_TRUE(isWithin(map, {6, 15}));
    for (const CellCoord outside : {CellCoord{0, 1}, {7, 1}, {1, 0}, {6, 16}})
        EXPECT_FALSE(isWithin(map, outside));
}
