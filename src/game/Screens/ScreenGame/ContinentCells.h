// Helpers for nodes that draw the cells of a continent's map.
#pragma once

#include <algorithm>

#include "game/World/ContinentConfiguration.h"
#include "platform/Node.h"
#include "platform/Screen.h"

inline constexpr double kCellSide = 52;
inline constexpr Size kCellSize{kCellSide, kCellSide};

inline CellCoord operator+(CellCoord coord, CellCoord delta) {
    return {coord.col + delta.col, coord.row + delta.row};
}

// Returns the visible cells of `node` with `margin` more cells on every side, limited to the map.
inline CellRange visibleCells(const Node& node, const ContinentConfiguration& continent, int margin) {
    const Transform toNode = node.toContent().inverse();
    const auto [first, last] = cellsIn(toNode.boundsOf(Screen::geometry().visible), kCellSize);
    const auto onMap = [&](int col, int row) {
        return CellCoord{std::clamp(col, 1, continent.columns()), std::clamp(row, 1, continent.rows())};
    };
    return {onMap(first.col - margin, first.row - margin), onMap(last.col + margin, last.row + margin)};
}
