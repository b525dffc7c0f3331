#include "game/Widgets/CellMap.h"

#include <utility>

#include "platform/Screen.h"

namespace {

constexpr double kHiddenBelow = 30;  // units at the bottom of the map that can't be scrolled into view

MapScrollGroup::Params scrollParams(Size map, double minZoom) {
    Rect borders = Screen::geometry().visible;
    borders.height += kHiddenBelow;
    return {.borders = borders, .extent = {0, 0, map.width, map.height}, .minZoom = minZoom, .maxZoom = 1};
}

}  // namespace

CellMap::CellMap(const GridSize& gridSize, double minZoom, double firstZoom)
    : MapScrollGroup(scrollParams(gridSize.total(), minZoom)), cellSize_(gridSize.blockSize) {
    zoom(firstZoom);
}

void CellMap::jumpTo(Point position) {
    map().moveTo(Screen::geometry().visible.center() - position * map().xScale);
    zoom(1);  // keeps the scale, but moves the map so that it fills the screen
}

void CellMap::focusCoordinates(CellCoord coord, OnFocused onFocused) {
    focusOnPoint(cellCenter(coord, cellSize_), std::move(onFocused));
}
