// Helpers for tests of the game's maps.
#pragma once

#include <fmt/format.h>

#include <array>
#include <string>

#include "game/World/CellCoord.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"

// Lets a test read the maps from the repository, without any saved data of a player.
struct UntouchedMaps {
    UntouchedMaps() { Files::setFolder(Files::Folder::kResources, kSourceFolder); }

    const TemporaryFolder documents{Files::Folder::kDocuments};
};

inline CellCoord operator+(CellCoord coord, CellCoord delta) {
    return {coord.col + delta.col, coord.row + delta.row};
}

// Steps to the neighbours above, to the right, below and to the left.
inline constexpr std::array<CellCoord, 4> kNeighbourSteps{{{0, -1}, {1, 0}, {0, 1}, {-1, 0}}};

inline std::string nameOf(CellCoord coord) { return fmt::format("({},{})", coord.col, coord.row); }
