// How thick the fog lies over a continent, from 0 to 1: full in the middle of a hidden cell, and thinning out
// towards open land.
#pragma once

#include <list>
#include <optional>

#include "game/World/ContinentConfiguration.h"
#include "platform/Geometry.h"
#include "platform/Tween.h"

class FogDensity {
public:
    // There is no fog over the sea. What lies on the land goes under it as far as the shore; what drifts in
    // the air thins out before the sea as before open land.
    enum class Sea { kIgnored, kOpen };

    // Over all that the player has not revealed by now.
    explicit FogDensity(const ContinentConfiguration& continent);

    // For a cell that has just been revealed: its fog goes slowly.
    void lift(CellCoord coord);

    // In the middle of a cell. Beyond the map all goes on as at its edge.
    double densityOfCell(CellCoord coord) const { return nearest(coord).fog; }
    bool isSea(CellCoord coord) const { return nearest(coord).isSea; }

    // Anywhere on the field. Between the middles and borders of the cells it changes evenly.
    double densityAt(Point point, Sea sea) const;

    // The fog over an area, if it is the same all over it.
    std::optional<double> uniformDensity(const Rect& area, Sea sea) const;

private:
    struct Cell {
        double fog = 0;
        bool isSea = false;
    };

    const Cell& nearest(CellCoord coord) const;                          // of the map
    double fogAtCorner(CellCoord first, CellCoord last, Sea sea) const;  // these cells meet

    Matrix<Cell> cells_;
    std::list<Tween> lifting_;
};
