// Draws the fog over the unrevealed part of a continent: drifting mist, and a bright edge of clouds around
// revealed land. The class Terrain darkens the land below the fog.
#pragma once

#include <array>
#include <memory>

#include "game/World/ContinentConfiguration.h"
#include "platform/Node.h"
#include "platform/Sheet.h"
#include "platform/Tween.h"

class FogDensity;

class Fog : public Node {
public:
    Fog(const ContinentConfiguration& continent, const FogDensity& density);

    Rect box() const override { return {}; }
    void draw(Painter& painter) const override;
    std::string_view kind() const override { return "fog"; }

protected:
    bool isAnchored() const override { return false; }

private:
    // The four cells that meet at the top left corner of the cell `corner`. In `fogged` and `sea`, bit i
    // stands for the i-th cell of `kCellsAroundCorner`.
    struct CornerCells {
        CellCoord corner;
        unsigned fogged = 0;
        unsigned sea = 0;
    };

    void paintMist(Painter& painter, const Rect& visibleRect) const;
    void paintEdge(Painter& painter, CellCoord corner) const;
    void paintEdge(Painter& painter, const CornerCells& cells, double density) const;
    void paintPiece(Painter& painter, const Sheet::Frame& piece, const CornerCells& cells,
                    double density) const;
    double clearingAround(CellCoord coord) const;

    const ContinentConfiguration& continent_;
    const FogDensity& density_;
    std::shared_ptr<const Sheet> sheet_;
    // Images of the fog's edge at a corner where four cells meet. First index: one of four variants, so that
    // neighbouring corners look different. Second index: `CornerCells::fogged`. If none or all of the
    // cells are fogged, there is no edge.
    std::array<std::array<const Sheet::Frame*, 15>, 4> edgeFrames_{};
    // Images of a wider edge, drawn around the house or a site while all neighbouring cells have fog. The
    // image of the house or site would partly hide the normal edge. Index: `CornerCells::fogged`.
    std::array<const Sheet::Frame*, 15> clearingFrames_{};
    std::array<const Sheet::Frame*, 4> bankFrames_{};
    double driftOffset_ = 0;
    Tween drifting_;
};
