// A map of cells that the player can scroll and zoom: a continent or a dig site.
#pragma once

#include "game/Widgets/Grid.h"
#include "zblibrary/scroll/MapScrollGroup.h"

class CellMap : public MapScrollGroup {
public:
    void jumpTo(CellCoord coord) { jumpTo(cellCenter(coord, cellSize_)); }  // without animation
    void focusCoordinates(CellCoord coord, OnFocused onFocused = {});

protected:
    CellMap(const GridSize& gridSize, double minZoom, double firstZoom);
    void jumpTo(Point position);  // in map coordinates

private:
    const Size cellSize_;
};
