// The cells of a map: of a continent and of a dig site alike.
#pragma once

#include <cmath>
#include <vector>

#include "platform/Geometry.h"

// Counted from 1 at the top left.
struct CellCoord {
    int col = 0;
    int row = 0;

    friend auto operator<=>(const CellCoord&, const CellCoord&) = default;
};

template <class T>
using Matrix = std::vector<std::vector<T>>;  // row by row

// A cell of a matrix, which must be there.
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

// Row by row.
template <class Action>
void forEachCell(int columns, int rows, Action&& action) {
    for (CellCoord coord{.row = 1}; coord.row <= rows; ++coord.row)
        for (coord.col = 1; coord.col <= columns; ++coord.col) action(CellCoord(coord));
}

// The eight cells around one, also those beyond the map.
template <class Action>
void forEachNeighbour(CellCoord coord, Action&& action) {
    for (int row = coord.row - 1; row <= coord.row + 1; ++row)
        for (int col = coord.col - 1; col <= coord.col + 1; ++col)
            if (const CellCoord next{.col = col, .row = row}; next != coord) action(next);
}

// Where cells of one size lie on a picture of the map that begins at the top left corner of the first. The
// middle of a cell is also known for one beyond the map.
inline Point cellCenter(CellCoord coord, Size cellSize) {
    return {(coord.col - 0.5) * cellSize.width, (coord.row - 0.5) * cellSize.height};
}

// A cell owns its right and its bottom edge.
inline CellCoord cellAt(Point position, Size cellSize) {
    return {static_cast<int>(std::ceil(position.x / cellSize.width)),
            static_cast<int>(std::ceil(position.y / cellSize.height))};
}

struct CellRange {
    CellCoord first;
    CellCoord last;
};

// The cells that an area reaches into; one that it only touches is not among them.
inline CellRange cellsIn(const Rect& area, Size cellSize) {
    return {{static_cast<int>(std::floor(area.x / cellSize.width)) + 1,
             static_cast<int>(std::floor(area.y / cellSize.height)) + 1},
            cellAt({area.right(), area.bottom()}, cellSize)};
}
