// A dig site for tests, with the name and size of a real one.
#pragma once

#include <algorithm>

#include "game/World/DigSiteManager.h"

// Returns a site full of `rock`, except for `blocks` in the upper left corner.
inline GridConfiguration newTestSite(const DigSiteManager& site, BlockType rock,
                                     const Matrix<BlockType>& blocks = {}) {
    GridConfiguration cave = site.getGridConfiguration();
    cave.collectionObjects.clear();
    cave.specialCollectibles = {};
    for (auto& row : cave.blockStates) std::ranges::fill(row, ExplorationBlockState{rock});
    for (size_t row = 0; row < blocks.size(); ++row)
        for (size_t column = 0; column < blocks[row].size(); ++column)
            cave.blockStates[row][column] = {blocks[row][column]};
    return cave;
}
