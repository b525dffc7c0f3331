// Where the player travels: the continent that he is on, and what he has found on each.
#pragma once

#include <string>

#include "game/Configs/ContinentsConfig.h"
#include "game/World/ContinentConfiguration.h"
#include "game/World/DigSiteManager.h"
#include "zblibrary/progress/ZBGameLevelsManager.h"

struct LevelSavedInfos {
    int currentDigSite = 1;  // the one that the player last entered
    int digSitesRevealed = 0;
    int relicsRevealed = 0;
    int bluePrintsRevealed = 0;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(LevelSavedInfos, currentDigSite, digSitesRevealed,
                                                relicsRevealed, bluePrintsRevealed)

namespace ContinentLevelsManager {

// Its `savedInfos` may be changed at any time and are saved with the settings.
using Continent = ZBGameLevelsManager<ContinentLevel, LevelSavedInfos>::Entry;

void start();
void stop();

Continent& getLevel();                   // the current one
Continent* getLevelForIndex(int index);  // from 1; null when there is none
void setLevel(int index);

DigSiteManager getCurrentDigSite();  // the one that the player last entered there, else the first
void setCurrentDigSite(int site);

// The map of a continent, with what the player has revealed of it.
ContinentConfiguration getConfiguration(int index);
void saveConfiguration(int index, const ContinentConfiguration& continent,
                       Files::Durability durability = Files::Durability::kStartSync);

// The name of the file with what the player has revealed on a continent's map. There is none while he is new
// there.
std::string getSaveFileName(int continent);

// All continents as before the first journey, with their dig sites.
void reset();

}  // namespace ContinentLevelsManager
