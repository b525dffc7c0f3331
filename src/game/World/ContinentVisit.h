// One stay on a continent: what a tap on a cell does, what it costs to lift the fog, and what turns up there.
#pragma once

#include <map>
#include <optional>
#include <vector>

#include "game/Player/DigEquipment.h"
#include "game/World/ContinentConfiguration.h"
#include "game/World/ContinentLevelsManager.h"

// How many cells away, across plus down, the nearest site is that still lies under fog; nothing when it is
// farther than a ripple tells.
std::optional<int> nearestSiteDistance(const ContinentConfiguration& continent, CellCoord coord);

struct RevealResult {
    int site = 0;  // 0: there was nothing
    bool isStoneMan = false;
    std::vector<Drop> pickups;
    std::optional<int> siteDistance;  // only where there was nothing
};

class ContinentVisit {
public:
    // A visit to the current continent.
    explicit ContinentVisit(Random& random);

    const ContinentConfiguration& continent() const { return continent_; }
    int codeAt(CellCoord coord) const { return at(continent_.explorationLayer.map, coord); }
    BlockState stateAt(CellCoord coord) const { return at(continent_.explorationLayerState, coord); }

    // The site on a cell, as it was when the visit began.
    const DigSiteSummary& siteAt(CellCoord coord) const { return sites_.at(coord); }

    enum class Action {
        kNone,
        kVisit,        // the house, or a site that has been found
        kReveal,       // under fog
        kOfferEnergy,  // the player has too little
    };
    Action actionAt(CellCoord coord) const;

    // Lifts the fog, for energy. What it costs, shows and brings is saved as one.
    RevealResult reveal(CellCoord coord);

    // For the tutorial, which begins in a site before the player has seen any map.
    void landOnEmptySite(CellCoord coord);

    CellCoord balloonCell() const { return *continent_.balloonCell; }
    void moveBalloon(CellCoord coord) { continent_.balloonCell = coord; }

    void save(Files::Durability durability = Files::Durability::kFsync) const;

private:
    void setState(CellCoord coord, BlockState state) { at(continent_.explorationLayerState, coord) = state; }
    std::vector<Drop> rollPickups();

    Random& random_;
    ContinentLevelsManager::Continent& level_;
    ContinentConfiguration continent_;
    std::map<CellCoord, DigSiteSummary> sites_;
};
