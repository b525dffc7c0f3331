// Where a touch on the title leads: to the place where the player left the tutorial, or to the map.
#pragma once

#include <optional>

enum class Destination { kRevive, kIntro, kFirstDigSite, kSecondDigSite, kForge, kMap };

// Where the tutorial goes on; nothing once it is over.
std::optional<Destination> tutorialDestination();

Destination nextDestination(bool isHeroAlive);
