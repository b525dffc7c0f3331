// A map of cells under the player's thumb: of a continent and of a dig site alike.
#pragma once

#include "game/Widgets/Grid.h"
#include "zblibrary/scroll/MapScrollGroup.h"

class CellMap : public MapScrollGroup {
public:
    void lookAt(CellCoord coord) { lookAt(cellCenter(coord, cellSize_)); }  // at once
    void focusCoordinates(CellCoord coord, OnFocused onFocused = {});

protected:
    CellMap(const GridSize& cells, double minZoom, double firstZoom);
    void lookAt(Point position);  // on the map

private:
    const Size cellSize_;
};
