// A circle that pulls, turns away, kills, pushes or redirects the particles that fly through it.
//
//     auto& wind = scene.add<ForceField>({.mode = ForceField::Mode::kPush, .radius = 80, .fxID = kLeaves});
//     wind.rotation = 90;  // it blows to the right
#pragma once

#include "platform/Callback.h"
#include "platform/Node.h"
#include "zblibrary/effects/ParticleType.h"

class ForceField : public Group {
public:
    enum class Mode {
        kAttract,  // except within 16 units of its middle
        kRepel,    // turns them away from its middle
        kKill,
        kPush,      // more and more along its own direction, which is up until it is turned
        kRedirect,  // at once along its direction, `strength` units a second fast
    };
    struct Params {
        std::string name;
        Mode mode = Mode::kAttract;
        Point position;
        double strength = 1;
        double radius = 1;
        int fxID = 0;            // acts on particles whose type has the same
        bool debugDraw = false;  // a drawing, for whoever lays it out
    };
    explicit ForceField(const Params& params);

    // Free to change at any time.
    Mode mode;
    double strength;
    double radius;
    int fxID;
    bool isEnabled = true;

    // A particle is in the hands of one field at a time: between two that overlap it tells nobody.
    Callback<void(const Particle&)> onEnter;
    Callback<void(const Particle&)> onLeave;

    std::string_view kind() const override { return "force field"; }

protected:
    void onRemove() override;
};
