// A visit to a continent: the result of tapping a cell, the price of revealing it, and what the player finds
// there.
#pragma once

#include <map>
#include <optional>
#include <vector>

#include "game/Player/DigEquipment.h"
#include "game/World/ContinentConfiguration.h"
#include "game/World/ContinentLevelsManager.h"

// Returns the distance to the nearest site under fog, in steps to the left, right, up or down. Returns
// nullopt if there is no such site within 10 steps.
std::optional<int> nearestSiteDistance(const ContinentConfiguration& continent, CellCoord coord);

struct RevealResult {
    int site = 0;  // number of the found site; 0 if the cell is empty
    bool isStoneMan = false;
    std::vector<Drop> drops;
    std::optional<int> siteDistance;  // distance to the nearest hidden site; only set if the cell is empty
};

class ContinentVisit {
public:
    // Loads the current continent.
    explicit ContinentVisit(Random& random);

    const ContinentConfiguration& continent() const { return continent_; }
    int codeAt(CellCoord coord) const { return at(continent_.explorationLayer.map, coord); }
    BlockState stateAt(CellCoord coord) const { return at(continent_.explorationLayerState, coord); }

    // Returns the site in a cell, with its state at the start of the visit.
    const DigSiteSummary& siteAt(CellCoord coord) const { return sites_.at(coord); }

    enum class Action {
        kNone,
        kVisit,        // the house with the workshop, or a revealed site
        kReveal,       // the cell is under fog
        kOfferEnergy,  // not enough energy
    };
    Action actionAt(CellCoord coord) const;

    // Reveals a cell and pays the energy for it. The price and all results are saved atomically.
    RevealResult reveal(CellCoord coord);

    // Moves the balloon to a dig site and marks the site as completely explored. For the tutorial, which
    // starts in a dig site before the player has seen the continent map.
    void landOnEmptySite(CellCoord coord);

    CellCoord balloonCell() const { return *continent_.balloonCell; }
    void moveBalloon(CellCoord coord) { continent_.balloonCell = coord; }

    void save(Files::Durability durability = Files::Durability::kFsync) const;

private:
    void setState(CellCoord coord, BlockState state) { at(continent_.explorationLayerState, coord) = state; }
    void countSite();
    std::vector<Drop> rollCellDrops();

    Random& random_;
    ContinentLevelsManager::Continent& level_;
    ContinentConfiguration continent_;
    std::map<CellCoord, DigSiteSummary> sites_;
};
