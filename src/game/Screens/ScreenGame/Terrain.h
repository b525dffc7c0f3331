// The ground of a continent and what stands on it. Draws only the cells that can be seen, so that the size
// of a continent costs nothing.
#pragma once

#include <memory>
#include <vector>

#include "game/World/BlockTiles.h"
#include "platform/Node.h"
#include "platform/Sheet.h"

class Terrain : public Node {
public:
    Terrain(const ContinentConfiguration& continent, const BlockTiles& tiles);

    Rect box() const override;
    void draw(Painter& painter) const override;
    std::string_view kind() const override { return "terrain"; }

protected:
    bool isAnchored() const override { return false; }

private:
    const ContinentConfiguration& continent_;
    std::shared_ptr<const Sheet> sheet_;
    std::vector<Matrix<const Sheet::Frame*>> layers_;
};
