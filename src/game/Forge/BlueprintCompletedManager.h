// The running and the finished crafts, for alerts and reminders.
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

// Returns true if the player can claim a finished craft. Then the workshop button shows an alert.
bool haveCompletedCrafts();

// Returns true if this is the blueprint of the Rescue Machine and the player has seen the end of the game.
// Then no alert may be shown for it: unlike other blueprints, it stays in the forge after it was claimed, and
// the alert would never disappear.
bool isFinalAndSeen(const Blueprint& blueprint);

}  // namespace BlueprintCompletedManager
