// One dig site or stone man of a continent: where its map lies and what the player has left of it.
#pragma once

#include <string>
#include <vector>

#include "game/World/GridConfiguration.h"
#include "platform/Files.h"

class DigSiteManager {
public:
    // A continent from 1 to 5 and the number of a site there.
    explicit DigSiteManager(int continent, int site = 1) : continent_(continent), site_(site) {}

    // By which the statistics know it, such as "DigSitesContinent2.DigSite5".
    std::string configurationFilePath() const;

    // The site's map with the player's save over it, read anew.
    GridConfiguration getGridConfiguration() const;
    void saveGridConfiguration(const GridConfiguration& configuration,
                               Files::Durability durability = Files::Durability::kStartSync) const;
    void clearGridConfiguration() const;  // as it was before the first visit
    std::string getSaveFileName() const;

private:
    int continent_;
    int site_;
};

// What the map tells of a site, read once and handed around.
struct DigSiteSummary {
    std::string type;  // "kMine", "kRuin" ...
    std::string digSiteName;
    std::string configurationFilePath;
    std::vector<DialogueLine> dialogue;  // of a stone man
    int totalSpecialCollectibles = 0;    // relics and blueprints
    int specialCollectiblesCollected = 0;

    bool isStoneMan() const { return type == "kStoneMan"; }
    bool hasHiddenItems() const { return specialCollectiblesCollected < totalSpecialCollectibles; }
};
DigSiteSummary readDigSiteSummary(int continent, int site);
