// A particle type with its loaded images.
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
        Rect uv;  // area of the texture, in coordinates from 0 to 1
        Rect rect;
        std::shared_ptr<Text> text;  // used if there is no texture; shared by all particles
    };
    const std::shared_ptr<const Look>& lookAtAge(double age) const;  // only for types with an `animation`

    ParticleType type;
    // Whether particles of this type change over time. Computed once, to save time in each frame. Gravity
    // doesn't count as a velocity change.
    bool hasVelocityChange = false, hasLookChange = false, hasScaleChange = false;
    std::vector<std::shared_ptr<const Look>> looks;
};
using PreparedParticleTypes = std::vector<std::unique_ptr<const PreparedParticleType>>;
