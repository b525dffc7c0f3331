// Where the cells of a continent lie, in the units of its field.
#pragma once

#include <algorithm>
#include <cmath>

#include "game/World/ContinentConfiguration.h"
#include "platform/Node.h"
#include "platform/Screen.h"

inline constexpr double kCellSize = 52;

inline Place operator+(Place place, Place way) { return {place.col + way.col, place.row + way.row}; }

inline Point positionForCoordinates(Place place) { return middleOf(place, {kCellSize, kCellSize}); }

inline Place cellAt(Point place) {
    return {static_cast<int>(std::floor(place.x / kCellSize)) + 1,
            static_cast<int>(std::floor(place.y / kCellSize)) + 1};
}

struct CellRange {
    Place first;
    Place last;
};

// The cells of `node` that can be seen, with `margin` more on every side.
inline CellRange visibleCells(const Node& node, const ContinentConfiguration& continent, int margin) {
    const Rect& screen = Screen::geometry().visible;
    const Transform toNode = node.toContent().inverse();
    const Rect seen = toNode.around(screen);
    const auto cell = [](double along, int last) {
        return std::clamp(static_cast<int>(std::floor(along / kCellSize)) + 1, 1, last);
    };
    return {{cell(seen.x - margin * kCellSize, continent.columns()),
             cell(seen.y - margin * kCellSize, continent.rows())},
            {cell(seen.right() + margin * kCellSize, continent.columns()),
             cell(seen.bottom() + margin * kCellSize, continent.rows())}};
}
