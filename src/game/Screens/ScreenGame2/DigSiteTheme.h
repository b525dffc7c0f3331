// Colours and floor decorations of a dig site, chosen by its type.
#pragma once

#include <array>
#include <optional>
#include <string_view>

#include "game/World/GridConfiguration.h"
#include "platform/Node.h"

struct DigSiteTheme {
    std::string_view siteTypeSuffix;  // such as "Snow"; the theme is for site types that end with it
    Color wallTint;
    std::array<std::string_view, 5> decorations;  // image names
    std::optional<Color> floorTint = {};          // default: wallTint
};
const DigSiteTheme& themeOf(const GridConfiguration& site);

// Adds plants, bones and stones to the floor. They become visible when the blocks above them are destroyed. A
// site has the same decorations at every visit.
void addFloorDecorations(Group& floor, const GridConfiguration& site);
