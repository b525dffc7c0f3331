// What hides a continent until the balloon has been there: a bank of clouds over every cell that is still
// fogged. Draws only what can be seen.
#pragma once

#include <array>
#include <list>
#include <memory>

#include "game/World/ContinentConfiguration.h"
#include "platform/Node.h"
#include "platform/Sheet.h"
#include "platform/Tween.h"

class Fog : public Node {
public:
    // The continent, whose states it follows, must outlive it.
    explicit Fog(const ContinentConfiguration& continent);

    // For a cell that has just been revealed: its fog goes slowly.
    void lift(Place place);

    Rect box() const override { return {}; }
    void draw(Painter& painter) const override;
    std::string_view kind() const override { return "fog"; }

protected:
    bool isAnchored() const override { return false; }

private:
    struct Lifting {
        Place place;
        double part = 0;  // 0: still there, 1: gone
        Tween tween;
    };

    // The cells that meet at a corner, a bit for each.
    struct Around {
        unsigned fogged = 0;
        unsigned lifting = 0;
        double left = 0;  // of the fog that is lifting
    };

    bool isFogged(Place place) const;
    Around around(Place corner) const;
    void paint(Painter& painter, const Sheet::Frame* frame, Point place, double density) const;

    const ContinentConfiguration& continent_;
    std::shared_ptr<const Sheet> sheet_;
    std::array<std::array<const Sheet::Frame*, 16>, 4> pieces_{};  // by turn and by mask; see Fog-sheet
    std::array<const Sheet::Frame*, 3> hearts_{};
    std::list<Lifting> lifting_;
};
