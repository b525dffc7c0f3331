// A circular area that attracts, repels, kills, pushes or redirects the particles in it.
//
//     auto& wind = scene.add<ForceField>({.mode = ForceField::Mode::kPush, .radius = 80, .fxID = kLeaves});
//     wind.rotation = 90;  // pushes to the right
#pragma once

#include "platform/Callback.h"
#include "platform/Node.h"
#include "zblibrary/effects/ParticleType.h"

class ForceField : public Group {
public:
    enum class Mode {
        kAttract,  // pulls particles towards the centre, except within 16 units of it
        kRepel,
        kKill,
        kPush,      // accelerates particles in the field's direction: up, unless the field is rotated
        kRedirect,  // sets the velocity to `strength` units per second in the field's direction
    };
    struct Params {
        std::string name;
        Mode mode = Mode::kAttract;
        Point position;
        double strength = 1;
        double radius = 1;
        int fxID = 0;            // acts only on particle types with the same `fxID`
        bool debugDraw = false;  // shows the circle, and an arrow if the mode has a direction
    };
    explicit ForceField(const Params& params);

    // Changes of these members take effect in the next frame.
    Mode mode;
    double strength;
    double radius;
    int fxID;
    bool isEnabled = true;

    // Called when a particle enters or leaves the field, but not while the particle is also in another field
    // with callbacks.
    Callback<void(const Particle&)> onEnter;
    Callback<void(const Particle&)> onLeave;

    std::string_view kind() const override { return "force field"; }

protected:
    void onRemove() override;
};
