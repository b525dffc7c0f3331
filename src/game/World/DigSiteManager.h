// One dig site or stone man of a continent: where its map lies and what the player has left of it.
#pragma once

#include <string>
#include <vector>

#include "game/World/GridConfiguration.h"

struct DigSiteSummary {
    std::string digSiteName;
    int totalSpecialCollectibles = 0;  // relics and blueprints
    int specialCollectiblesCollected = 0;
};

class DigSiteManager {
public:
    // A continent from 1 to 5 and the number of a site there.
    explicit DigSiteManager(int continent, int site = 1) : continent_(continent), site_(site) {}

    // By which the statistics know it, such as "DigSitesContinent2.DigSite5".
    std::string configurationFilePath() const;

    // Once it has been saved, a site is what the save says. Each question reads anew, so that the map shows
    // what the last dig has changed.
    GridConfiguration getGridConfiguration() const;
    void saveGridConfiguration(const GridConfiguration& configuration) const;
    void clearGridConfiguration() const;  // as it was before the first visit
    std::string getSaveFileName() const;

    std::string getSiteType() const;
    bool isSiteStoneMan() const { return getGridConfiguration().isStoneMan(); }
    std::vector<DialogueLine> getStoneManDialogue() const { return getGridConfiguration().dialogue; }
    DigSiteSummary getDigSiteInfo() const;
    bool hasHiddenItems() const;

private:
    int continent_;
    int site_;
};
