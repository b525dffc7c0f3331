// One stay on a continent: what a tap on a cell does, what it costs to lift the fog, and what turns up there.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/Player/DigEquipment.h"
#include "game/World/ContinentConfiguration.h"
#include "game/World/ContinentLevelsManager.h"

// How many cells away, across plus down, the nearest site is that still lies under fog; nothing when it is
// farther than a ripple tells.
std::optional<int> nearestSiteDistance(const ContinentConfiguration& continent, Place place);

struct Revelation {
    int site = 0;  // 0: there was nothing
    bool isStoneMan = false;
    std::vector<Drop> pickups;
    std::optional<int> siteDistance;  // only where there was nothing
};

class ContinentVisit {
public:
    // Of the current continent.
    explicit ContinentVisit(Random& random);

    const ContinentConfiguration& continent() const { return continent_; }
    int codeAt(Place place) const { return at(continent_.explorationLayer.map, place); }
    BlockState stateAt(Place place) const { return at(continent_.explorationLayerState, place); }

    // Of the site on a cell.
    DigSiteManager siteAt(Place place) const;

    enum class Action {
        kNone,
        kVisit,        // the house, or a site that has been found
        kReveal,       // under fog
        kOfferEnergy,  // he has none
    };
    Action actionAt(Place place) const;

    // Lifts the fog, for energy.
    Revelation reveal(Place place);

    // For the tutorial, which finds a site by itself.
    void setState(Place place, BlockState state) { at(continent_.explorationLayerState, place) = state; }

    Place balloon() const { return *continent_.lastPlace; }
    void moveBalloon(Place place) { continent_.lastPlace = place; }

    void save() const;

private:
    std::vector<Drop> drawPickups();

    Random& random_;
    ContinentLevelsManager::Continent& level_;
    ContinentConfiguration continent_;
};
