// Finds the items that are being forged or are finished, for alerts and reminders.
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

// Returns true if the player can claim a finished item in the forge. Then the workshop button shows an alert.
bool haveCompletedCrafts();

// Returns true for the blueprint of the Rescue Machine, the last item of the game, once the ending has
// started. Unlike other blueprints, this one stays in the forge after the item was claimed. Don't show an
// alert for it, because the alert would never disappear.
bool isFinalAndSeen(const Blueprint& blueprint);

}  // namespace BlueprintCompletedManager
