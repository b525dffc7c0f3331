// The player's journey: the current continent, and how much was found on each continent.
#pragma once

#include <string>

#include "game/Configs/ContinentsConfig.h"
#include "game/World/ContinentConfiguration.h"
#include "game/World/DigSiteManager.h"
#include "zblibrary/progress/ZBGameLevelsManager.h"

struct LevelSavedInfos {
    int currentDigSite = 1;  // last dig site that the player entered
    int digSitesRevealed = 0;
    int relicsRevealed = 0;
    int bluePrintsRevealed = 0;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(LevelSavedInfos, currentDigSite, digSitesRevealed,
                                                relicsRevealed, bluePrintsRevealed)

namespace ContinentLevelsManager {

// The member `savedInfos` can be changed in place: it is saved together with the settings.
using Continent = ZBGameLevelsManager<ContinentLevel, LevelSavedInfos>::Entry;

void start();
void stop();

Continent& getLevel();                   // current continent
Continent* getLevelForIndex(int index);  // indexes start at 1; null if there is no such continent
void setLevel(int index);

// Returns the site that the player entered last on the current continent, or its first site.
DigSiteManager getCurrentDigSite();
void setCurrentDigSite(int site);

// Reads the map of a continent and applies the player's save file to it.
ContinentConfiguration getConfiguration(int index);
void saveConfiguration(int index, const ContinentConfiguration& continent,
                       Files::Durability durability = Files::Durability::kStartSync);

// Returns the name of a continent's save file, which contains the revealed cells. The file doesn't exist
// before the player's first visit.
std::string getSaveFileName(int continent);

// Deletes the player's data of all continents and dig sites, and returns to the first continent.
void reset();

}  // namespace ContinentLevelsManager
