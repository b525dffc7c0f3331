// The scrollable map of a continent: the sea, the land, the sites found, and the fog over the rest.
#pragma once

#include "game/Screens/ScreenGame/FogDensity.h"
#include "game/Widgets/CellMap.h"
#include "game/World/ContinentVisit.h"
#include "platform/Tween.h"
#include "zblibrary/motion/Tasks.h"

class BlockTiles;
class SiteView;

class GameGrid : public CellMap {
public:
    // The visit must outlive the grid.
    explicit GameGrid(const ContinentVisit& visit);

    Grid<SiteView>& field() const { return *field_; }  // receives the touches on cells
    Group& topGroup() const { return *top_; }          // top layer: ripples, and pickups such as coins
    void panTo(CellCoord coord);                       // jumps close to the cell, then scrolls to it

    // Lifts the fog of a cell that was revealed, and shows its site.
    void revealBlock(CellCoord coord);

    void showRipple(CellCoord coord, int siteDistance);

private:
    void addSea();
    void addSites(const BlockTiles& tiles);
    void addRevealedWarning(CellCoord coord);
    void blowFogAway(CellCoord coord);

    const ContinentVisit& visit_;
    FogDensity fog_;
    Grid<SiteView>* field_;
    Group* sites_;
    Group* top_;
    Tween drifting_;  // moves the sea
    Tasks<Tween> tweens_;
};
