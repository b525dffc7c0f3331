// What the land above a dig site makes of it.
#pragma once

#include <array>
#include <optional>
#include <string_view>

#include "game/World/GridConfiguration.h"
#include "platform/Node.h"

struct DigSiteTheme {
    std::string_view siteTypeSuffix;              // of the types of its sites
    Color wallTint;                               // the colour that they take on
    std::array<std::string_view, 5> decorations;  // what grows and lies about
    std::optional<Color> floorTint = {};          // left out: as the walls
};
const DigSiteTheme& themeOf(const GridConfiguration& site);

// Into a layer under the blocks, so that it comes to light where they are dug away. The same for the same
// site at every visit.
void addFloorDecorations(Group& floor, const GridConfiguration& site);
