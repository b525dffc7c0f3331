// What drifts over the part of a continent where the balloon hasn't been: low banks of mist, and a bright
// edge of clouds round all open land. The shade beneath is the terrain's. Draws only what can be seen.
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
    // The four cells that meet at a corner, a bit for each.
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
    std::array<std::array<const Sheet::Frame*, 15>, 4> edgeFrames_{};  // by turn and by mask; see Fog-sheet
    std::array<const Sheet::Frame*, 15> clearingFrames_{};             // by mask
    std::array<const Sheet::Frame*, 4> bankFrames_{};
    double driftOffset_ = 0;
    Tween drifting_;
};
