// A map of cells under the player's thumb: of a continent and of a dig site alike.
#pragma once

#include <string_view>

#include "game/Widgets/Grid.h"
#include "zblibrary/scroll/MapScrollGroup.h"

class CellMap : public MapScrollGroup {
public:
    void lookAt(Place place) { lookAt(middleOf(place, cell_)); }  // at once
    void focusCoordinates(Place place, OnFocused onFocused = {});

    void keepZoom() const;  // for the next visit
    Point middle() const;   // of what is seen, on the map

protected:
    // `zoomKey` is the setting that tells how near the player likes to look.
    CellMap(const GridSize& cells, double minZoom, std::string_view zoomKey);
    void lookAt(Point place);  // on the map

private:
    const std::string_view zoomKey_;
    const Size cell_;
};
