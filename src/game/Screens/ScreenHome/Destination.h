// Chooses the screen that opens when the player touches the title: where they left the tutorial, or the map.
// A dead hero has to revive first.
#pragma once

#include <optional>

enum class Destination { kRevive, kIntro, kFirstDigSite, kSecondDigSite, kForge, kMap };

// Returns where the tutorial continues, or nullopt once all its phases are completed.
std::optional<Destination> tutorialDestination();

Destination nextDestination(bool isHeroAlive);
