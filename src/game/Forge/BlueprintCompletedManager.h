// The state of the forge, for code outside of the workshop.
#pragma once

#include <string>
#include <vector>

#include "game/Player/DBInfoManager.h"

struct IncompletedCraft {
    std::string name;
    double timeToEndForge;  // seconds
};

namespace BlueprintCompletedManager {

std::vector<IncompletedCraft> getIncompletedCrafts();

// Returns true if a finished craft waits to be claimed.
bool haveCompletedCrafts();

// Returns true if this is the blueprint of the Rescue Machine and the player has seen the end of the game.
// This blueprint is never used up, so without this check, the alert for finished crafts would never
// disappear.
bool isFinalAndSeen(const Blueprint& blueprint);

}  // namespace BlueprintCompletedManager
