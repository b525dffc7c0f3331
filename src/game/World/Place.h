// The cells of a map: of a continent and of a dig site alike.
#pragma once

#include <cmath>
#include <vector>

#include "platform/Geometry.h"

// Counted from 1 at the top left.
struct Place {
    int col = 0;
    int row = 0;

    friend auto operator<=>(const Place&, const Place&) = default;
};

template <class T>
using Matrix = std::vector<std::vector<T>>;  // row by row

// A cell of a matrix, which must be there.
template <class T>
T& at(Matrix<T>& matrix, Place place) {
    return matrix.at(static_cast<size_t>(place.row - 1)).at(static_cast<size_t>(place.col - 1));
}
template <class T>
const T& at(const Matrix<T>& matrix, Place place) {
    return matrix.at(static_cast<size_t>(place.row - 1)).at(static_cast<size_t>(place.col - 1));
}

template <class T>
bool isWithin(const Matrix<T>& matrix, Place place) {
    return place.row >= 1 && place.row <= static_cast<int>(matrix.size()) && place.col >= 1 &&
           place.col <= static_cast<int>(matrix.front().size());
}

// Row by row.
template <class Action>
void forEachPlace(int columns, int rows, Action&& action) {
    for (Place place{.row = 1}; place.row <= rows; ++place.row)
        for (place.col = 1; place.col <= columns; ++place.col) action(Place(place));
}

// The eight cells around one, also those beyond the map.
template <class Action>
void forEachAround(Place place, Action&& action) {
    for (int row = place.row - 1; row <= place.row + 1; ++row)
        for (int col = place.col - 1; col <= place.col + 1; ++col)
            if (const Place next{.col = col, .row = row}; next != place) action(next);
}

// Where cells of one size lie on a picture of the map that begins at the top left corner of the first. The
// middle of a cell is also known for one beyond the map.
inline Point middleOf(Place place, Size cell) {
    return {(place.col - 0.5) * cell.width, (place.row - 0.5) * cell.height};
}

// A cell owns its right and its bottom edge.
inline Place placeAt(Point position, Size cell) {
    return {static_cast<int>(std::ceil(position.x / cell.width)),
            static_cast<int>(std::ceil(position.y / cell.height))};
}

struct PlaceRange {
    Place first;
    Place last;
};

// The cells that an area reaches into; one that it only touches is not among them.
inline PlaceRange placesUnder(const Rect& area, Size cell) {
    return {{static_cast<int>(std::floor(area.x / cell.width)) + 1,
             static_cast<int>(std::floor(area.y / cell.height)) + 1},
            placeAt({area.right(), area.bottom()}, cell)};
}
