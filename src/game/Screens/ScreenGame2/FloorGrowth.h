// What grows and lies about on the floor of a dig site. It comes to light where blocks are dug away.
#pragma once

#include "game/World/GridConfiguration.h"
#include "platform/Node.h"

// Into a layer under the blocks; the same for the same site at every visit.
void strewFloor(Group& floor, const GridConfiguration& site);
