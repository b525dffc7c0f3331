// Calls `action` for each dig site in the order of the game, but not for stone men.
#pragma once

#include <functional>

#include "game/Configs/ContinentsConfig.h"

inline void forEachSite(const std::function<void(int continent, int site)>& action) {
    for (int continent = 1; const ContinentLevel& level : continentLevels()) {
        for (int site = 0; site < level.totalDigSites; ++site) action(continent, level.initialDigsite + site);
        ++continent;
    }
}
