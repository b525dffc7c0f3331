// The cells of continent maps and dig sites: coordinates, neighbours, and positions in units.
#pragma once

#include <cmath>
#include <vector>

#include "platform/Geometry.h"

// The top left cell is (1, 1).
struct CellCoord {
    int col = 0;
    int row = 0;

    friend auto operator<=>(const CellCoord&, const CellCoord&) = default;
};

template <class T>
using Matrix = std::vector<std::vector<T>>;  // a list of rows

template <class T>
T& at(Matrix<T>& matrix, CellCoord coord) {
    return matrix.at(static_cast<size_t>(coord.row - 1)).at(static_cast<size_t>(coord.col - 1));
}
template <class T>
const T& at(const Matrix<T>& matrix, CellCoord coord) {
    return matrix.at(static_cast<size_t>(coord.row - 1)).at(static_cast<size_t>(coord.col - 1));
}

template <class T>
bool isWithin(const Matrix<T>& matrix, CellCoord coord) {
    return coord.row >= 1 && coord.row <= static_cast<int>(matrix.size()) && coord.col >= 1 &&
           coord.col <= static_cast<int>(matrix.front().size());
}

template <class Action>
void forEachCell(int columns, int rows, Action&& action) {
    for (CellCoord coord{.row = 1}; coord.row <= rows; ++coord.row)
        for (coord.col = 1; coord.col <= columns; ++coord.col) action(CellCoord(coord));
}

// Calls `action` for the eight cells around a cell, also for those outside of the map.
template <class Action>
void forEachNeighbour(CellCoord coord, Action&& action) {
    for (int row = coord.row - 1; row <= coord.row + 1; ++row)
        for (int col = coord.col - 1; col <= coord.col + 1; ++col)
            if (const CellCoord next{.col = col, .row = row}; next != coord) action(next);
}

// Returns the center of a cell on a map whose top left corner is (0, 0). Also works for cells outside of the
// map.
inline Point cellCenter(CellCoord coord, Size cellSize) {
    return {(coord.col - 0.5) * cellSize.width, (coord.row - 0.5) * cellSize.height};
}

// Returns the cell that contains the point. A point on the edge between two cells belongs to the left or
// upper cell.
inline CellCoord cellAt(Point position, Size cellSize) {
    return {static_cast<int>(std::ceil(position.x / cellSize.width)),
            static_cast<int>(std::ceil(position.y / cellSize.height))};
}

struct CellRange {
    CellCoord first;
    CellCoord last;
};

// Returns the cells that the area overlaps, without those that it only touches.
inline CellRange cellsIn(const Rect& area, Size cellSize) {
    return {{static_cast<int>(std::floor(area.x / cellSize.width)) + 1,
             static_cast<int>(std::floor(area.y / cellSize.height)) + 1},
            cellAt({area.right(), area.bottom()}, cellSize)};
}
