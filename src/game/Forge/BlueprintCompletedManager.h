// What the forge is doing, for whoever isn't in the workshop.
#pragma once

#include <string>
#include <vector>

struct IncompletedCraft {
    std::string name;
    double timeToEndForge;  // seconds
};

namespace BlueprintCompletedManager {

std::vector<IncompletedCraft> getIncompletedCrafts();

// Whether something waits to be claimed.
bool haveCompletedCrafts();

}  // namespace BlueprintCompletedManager
