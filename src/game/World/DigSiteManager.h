// The map and the save file of a dig site. Stone men, the talking statues on the continent map, also have a
// map file, with their dialogue.
#pragma once

#include <string>
#include <vector>

#include "game/World/GridConfiguration.h"
#include "platform/Files.h"

class DigSiteManager {
public:
    // `continent` is 1 to 5, `site` the number of the site on this continent's map.
    explicit DigSiteManager(int continent, int site = 1) : continent_(continent), site_(site) {}

    std::string analyticsName() const;  // such as "DigSitesContinent2.DigSite5"

    // Reads the map and applies the player's save file to it.
    GridConfiguration getGridConfiguration() const;
    void saveGridConfiguration(const GridConfiguration& configuration,
                               Files::Durability durability = Files::Durability::kStartSync) const;
    void clearGridConfiguration() const;  // deletes the save file
    std::string getSaveFileName() const;

private:
    int continent_;
    int site_;
};

// The part of a site's data that the continent map needs.
struct DigSiteSummary {
    std::string type;  // such as "kMineGrass"; "kStoneMan" for a statue that only talks
    std::string digSiteName;
    std::string analyticsName;
    std::vector<DialogueLine> dialogue;  // what a stone man says; empty for dig sites
    int totalSpecialCollectibles = 0;    // relics and blueprints
    int specialCollectiblesCollected = 0;

    bool isStoneMan() const { return type == "kStoneMan"; }
    bool hasHiddenItems() const { return specialCollectiblesCollected < totalSpecialCollectibles; }
};
DigSiteSummary readDigSiteSummary(int continent, int site);
