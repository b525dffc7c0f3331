// The ground of a continent and what stands on it, in the shade where fog lies over it. Draws only the cells
// that can be seen, so that the size of a continent costs nothing.
#pragma once

#include <memory>
#include <vector>

#include "game/World/BlockTiles.h"
#include "platform/Node.h"
#include "platform/Sheet.h"

class FogDensity;

class Terrain : public Node {
public:
    Terrain(const ContinentConfiguration& continent, const BlockTiles& tiles, const FogDensity& fog);

    Rect box() const override;
    void draw(Painter& painter) const override;
    std::string_view kind() const override { return "terrain"; }

protected:
    bool isAnchored() const override { return false; }

private:
    struct Tile {
        Rect uv;    // of the sheet
        Rect rect;  // on the field
        bool isInSea = false;
    };

    const ContinentConfiguration& continent_;
    const FogDensity& fog_;
    std::shared_ptr<const Sheet> sheet_;
    std::vector<Matrix<Tile>> layers_;  // without the empty cells; what stands in front comes last
};
