// The cells of a continent's field, for whoever draws them.
#pragma once

#include <algorithm>

#include "game/World/ContinentConfiguration.h"
#include "platform/Node.h"
#include "platform/Screen.h"

inline constexpr double kCellSize = 52;
inline constexpr Size kCell{kCellSize, kCellSize};

inline Place operator+(Place place, Place way) { return {place.col + way.col, place.row + way.row}; }

// The cells of `node` that can be seen, with `margin` more on every side.
inline PlaceRange visibleCells(const Node& node, const ContinentConfiguration& continent, int margin) {
    const Transform toNode = node.toContent().inverse();
    const auto [first, last] = placesUnder(toNode.around(Screen::geometry().visible), kCell);
    const auto onMap = [&](int col, int row) {
        return Place{std::clamp(col, 1, continent.columns()), std::clamp(row, 1, continent.rows())};
    };
    return {onMap(first.col - margin, first.row - margin), onMap(last.col + margin, last.row + margin)};
}
