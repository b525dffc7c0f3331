#include <gtest/gtest.h>

#include "game/Widgets/Grid.h"

TEST(GridWidget, HasSixByFifteenCellsByDefault) {
    const Grid<Node> grid;
    EXPECT_EQ(grid.size.total(), (Size{432, 1080}));
    EXPECT_EQ(grid.matrix, Matrix<Node*>(15, std::vector<Node*>(6)));
}

TEST(GridWidget, FindsTheBlockUnderATouch) {
    Group map;
    auto& grid = map.add<Grid<Node>>({.columns = 3, .rows = 2, .blockSize = {52, 40}});
    std::vector<CellCoord> visited;
    grid.loopMatrix([&](Node*& cell, CellCoord coord) {
        visited.push_back(coord);
        if (coord == CellCoord{3, 1}) cell = &grid;
    });
    EXPECT_EQ(visited, (std::vector<CellCoord>{{1, 1}, {2, 1}, {3, 1}, {1, 2}, {2, 2}, {3, 2}}));

    map.moveTo({100, 20});
    map.scaleTo(0.5);
    const Point third = grid.localToContent(grid.positionForCoordinates({3, 1}));
    EXPECT_EQ(third, (Point{100 + 65, 20 + 10}));
    EXPECT_EQ(grid.getBlockForTouch(third), &grid);
    for (const Point aside : {Point{-26, 0}, {26, 0}, {0, 20}, {0, -20}})  // to empty cells or outside
        EXPECT_EQ(grid.getBlockForTouch(third + aside), nullptr);
}
