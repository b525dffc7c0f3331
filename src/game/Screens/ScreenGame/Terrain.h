// The land of a continent with its plants and buildings, darker where it is under fog. Draws only the visible
// cells, so that drawing a large continent isn't slower than a small one.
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
        Rect uv;    // in the sheet's texture
        Rect rect;  // on the map
        bool isInSea = false;
    };

    const ContinentConfiguration& continent_;
    const FogDensity& fog_;
    std::shared_ptr<const Sheet> sheet_;
    std::vector<Matrix<Tile>> layers_;  // layers_[layer][row]: the tiles of a row, in drawing order
};
