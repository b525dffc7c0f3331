// Where the cells of a grid lie. Its own units begin at the top left corner of the cell 1, 1.
#pragma once

#include <cmath>

#include "game/World/GridConfiguration.h"

struct GridGeometry {
    int columns = 0;
    int rows = 0;
    Size blockSize;

    Size size() const { return {columns * blockSize.width, rows * blockSize.height}; }
    bool contains(Place place) const {
        return place.col >= 1 && place.col <= columns && place.row >= 1 && place.row <= rows;
    }

    // The middle of a cell, also of one outside the grid.
    Point positionForCoordinates(Place place) const {
        return {(place.col - 0.5) * blockSize.width, (place.row - 0.5) * blockSize.height};
    }

    // A cell owns its right and its bottom edge.
    Place coordinatesForPosition(Point position) const {
        return {.col = static_cast<int>(std::ceil(position.x / blockSize.width)),
                .row = static_cast<int>(std::ceil(position.y / blockSize.height))};
    }
};
