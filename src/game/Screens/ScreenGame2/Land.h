// What the land above a dig site makes of it.
#pragma once

#include <array>
#include <optional>
#include <string_view>

#include "game/World/GridConfiguration.h"
#include "platform/Node.h"

struct Land {
    std::string_view ending;                 // of the types of its sites
    Color walls;                             // the colour that they take on
    std::array<std::string_view, 5> growth;  // what grows and lies about
    std::optional<Color> floor = {};         // left out: as the walls
};
const Land& landOf(const GridConfiguration& site);

// Into a layer under the blocks, so that it comes to light where they are dug away. The same for the same
// site at every visit.
void strewFloor(Group& floor, const GridConfiguration& site);
