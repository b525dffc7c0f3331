// What the forge is doing, for whoever isn't in the workshop.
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

// Whether something waits to be claimed.
bool haveCompletedCrafts();

// The machine that ends the game stays in the forge, but calls the player only until he has seen the end.
bool isFinalAndSeen(const Blueprint& blueprint);

}  // namespace BlueprintCompletedManager
