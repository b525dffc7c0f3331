// For the tests of the game's own maps.
#pragma once

#include <fmt/format.h>

#include <array>
#include <string>

#include "game/World/Place.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"

// As long as it lives, whoever reads a map is new there.
struct UntouchedMaps {
    UntouchedMaps() { Files::setFolder(Files::Folder::kResources, kSourceFolder); }

    const TemporaryFolder documents{Files::Folder::kDocuments};
};

inline Place operator+(Place place, Place step) { return {place.col + step.col, place.row + step.row}; }

// Steps to the neighbours above, to the right, below and to the left.
inline constexpr std::array<Place, 4> kSides{{{0, -1}, {1, 0}, {0, 1}, {-1, 0}}};

inline std::string nameOf(Place place) { return fmt::format("({},{})", place.col, place.row); }
