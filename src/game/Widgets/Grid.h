// The cells of a continent or a dig site. On a continent, only the cells of the house and the sites have a
// node. In a dig site, every cell has one. The origin is the top left corner of the first cell.
//
//     auto& field = map().add<Grid<CellView>>({.columns = 8, .rows = 12});
//     field.loopMatrix([&](CellView*& view, CellCoord coord) { view = &field.add<CellView>(coord); });
#pragma once

#include "game/World/CellCoord.h"
#include "platform/Node.h"

struct GridSize {
    int columns = 6;
    int rows = 15;
    Size blockSize{72, 72};

    Size total() const { return {columns * blockSize.width, rows * blockSize.height}; }
};

template <class Block>
class Grid : public Group {
public:
    using Params = GridSize;
    explicit Grid(const GridSize& gridSize = {}) : size(gridSize) { initializeMatrix(); }

    const GridSize size;
    Matrix<Block*> matrix;  // null for cells without a node

    Point positionForCoordinates(CellCoord coord) const { return cellCenter(coord, size.blockSize); }
    CellCoord coordinatesForPosition(Point position) const { return cellAt(position, size.blockSize); }
    CellCoord coordinatesForTouch(Point inContent) const {
        return coordinatesForPosition(contentToLocal(inContent));
    }

    // Returns null for cells without a node and outside of the grid.
    Block* blockAt(CellCoord coord) const { return isWithin(matrix, coord) ? at(matrix, coord) : nullptr; }
    Block* getBlockForTouch(Point inContent) const { return blockAt(coordinatesForTouch(inContent)); }

    Matrix<Block*> newMatrix() const {
        return Matrix<Block*>(static_cast<size_t>(size.rows),
                              std::vector<Block*>(static_cast<size_t>(size.columns)));
    }
    void initializeMatrix() { matrix = newMatrix(); }

    template <class Callback>
    void loopMatrix(Callback&& callback) {
        forEachCell(size.columns, size.rows, [&](CellCoord coord) { callback(at(matrix, coord), coord); });
    }
};
