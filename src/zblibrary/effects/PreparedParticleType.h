// A type of particles with its pictures at hand.
#pragma once

#include <memory>
#include <vector>

#include "zblibrary/effects/ParticleType.h"

class Text;
class Texture;

struct PreparedParticleType {
    explicit PreparedParticleType(const ParticleType& source);

    struct Look {
        std::shared_ptr<const Texture> texture;
        Rect uv;  // of the texture
        Rect rect;
        std::shared_ptr<Text> text;  // without a texture; drawn once for each particle
    };
    const std::shared_ptr<const Look>& lookAtAge(double age) const;  // of an animation

    ParticleType type;
    // Computed once, so that each frame can skip changes that the type doesn't have.
    bool hasVelocityChange = false, hasLookChange = false, hasScaleChange = false;
    std::vector<std::shared_ptr<const Look>> looks;
};
using PreparedParticleTypes = std::vector<std::unique_ptr<const PreparedParticleType>>;
