// How thick the fog lies over the cells of a continent, from 0 to 1, and how it thins out towards open land.
#pragma once

#include <list>

#include "game/World/ContinentConfiguration.h"
#include "platform/Geometry.h"
#include "platform/Tween.h"

class FogCover {
public:
    // Over all that the player has not revealed by now.
    explicit FogCover(const ContinentConfiguration& continent);

    // For a cell that has just been revealed: its fog goes slowly.
    void lift(Place place);

    // Beyond the map all goes on as at its edge.
    double over(Place place) const { return cellAt(place).fog; }
    bool isSea(Place place) const { return cellAt(place).isSea; }

    // Whether it is as thick all over a cell, its borders included.
    bool isEven(Place place) const;

    // Anywhere on the field. The sea takes nothing from the fog of its shores.
    double at(Point point) const;

    // How far from a border with open land the fog of a cell is full.
    static constexpr double kEdge = 12;

private:
    struct Cell {
        double fog = 0;
        bool isSea = false;
    };

    const Cell& cellAt(Place place) const;
    double thinnest(Place place, int across, int down) const;

    Matrix<Cell> cells_;
    std::list<Tween> lifting_;
};
