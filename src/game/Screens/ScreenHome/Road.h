// Where a touch on the title leads: to the place where the player left the tutorial, or to the map.
#pragma once

enum class Destination { kRevive, kIntro, kFirstDigSite, kSecondDigSite, kForge, kMap };

Destination nextDestination(bool isHeroAlive);
