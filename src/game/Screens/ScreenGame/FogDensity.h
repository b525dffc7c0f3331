// The density of the fog over a continent: 1 in the middle of a fogged cell, decreasing to 0 towards cells
// that the player has revealed.
#pragma once

#include <list>
#include <optional>

#include "game/World/ContinentConfiguration.h"
#include "platform/Geometry.h"
#include "platform/Tween.h"

class FogDensity {
public:
    // How the sea affects the fog on the land next to it. kIgnored: not at all, so that the land is fogged up
    // to the shore. kOpen: like revealed land, so that the fog gets thinner towards the sea.
    enum class Sea { kIgnored, kOpen };

    // All land that the player hasn't revealed yet starts with fog.
    explicit FogDensity(const ContinentConfiguration& continent);

    // Call this after a cell was revealed. Its fog fades out.
    void lift(CellCoord coord);

    // Returns the density in the middle of a cell. For a cell outside the map, the nearest cell of the map
    // counts.
    double densityOfCell(CellCoord coord) const { return nearest(coord).fog; }
    bool isSea(CellCoord coord) const { return nearest(coord).isSea; }

    // Returns the density at any point of the map. The border between two cells has the lower density of the
    // two. From there to the centres of the cells, the density changes linearly.
    double densityAt(Point point, Sea sea) const;

    // Returns the density of an area, or nullopt if it may differ within the area.
    std::optional<double> uniformDensity(const Rect& area, Sea sea) const;

private:
    struct Cell {
        double fog = 0;
        bool isSea = false;
    };

    const Cell& nearest(CellCoord coord) const;  // clamps `coord` to the map
    double fogAtCorner(CellCoord first, CellCoord last, Sea sea) const;

    Matrix<Cell> cells_;
    std::list<Tween> lifting_;
};
