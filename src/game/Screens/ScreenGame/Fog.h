// What drifts over the part of a continent where the balloon hasn't been: low banks of mist, and a bright
// edge of clouds round all open land. The shade beneath is the terrain's. Draws only what can be seen.
#pragma once

#include <array>
#include <memory>

#include "game/World/ContinentConfiguration.h"
#include "platform/Node.h"
#include "platform/Sheet.h"
#include "platform/Tween.h"

class FogCover;

class Fog : public Node {
public:
    Fog(const ContinentConfiguration& continent, const FogCover& cover);

    Rect box() const override { return {}; }
    void draw(Painter& painter) const override;
    std::string_view kind() const override { return "fog"; }

protected:
    bool isAnchored() const override { return false; }

private:
    void paintMist(Painter& painter, Place place) const;
    void paintEdge(Painter& painter, Place corner) const;
    void paintEdge(Painter& painter, Place corner, unsigned fogged, unsigned sea, double density) const;
    double clearingRound(Place place) const;

    const ContinentConfiguration& continent_;
    const FogCover& cover_;
    std::shared_ptr<const Sheet> sheet_;
    std::array<std::array<const Sheet::Frame*, 15>, 4> pieces_{};  // by turn and by mask; see Fog-sheet
    std::array<const Sheet::Frame*, 15> clearings_{};
    std::shared_ptr<const Texture> mist_;
    Point drifted_;  // in pictures of the mist
    Tween drifting_;
};
