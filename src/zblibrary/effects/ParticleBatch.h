// The particles of one emitter in one group (see ParticleType::drawParent). The particles stay in this group
// when the emitter moves or is removed. An empty batch removes itself, unless its emitter is active and may
// add particles. After ParticleEmitter::setTypes, new particles get a new batch.
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "platform/Node.h"
#include "zblibrary/effects/ForceField.h"
#include "zblibrary/effects/PreparedParticleType.h"

class ParticleEmitter;

class ParticleBatch : public Node {
public:
    // The complete state of a particle. Members that are needed in every frame come first, so that they are
    // close together in memory. This is faster with thousands of particles.
    struct LiveParticle : Particle {
        const PreparedParticleType* preparedType = nullptr;
        std::unique_ptr<Physics::Body> body;  // moves the particle; null without `physics`
        Point lastPosition;                   // before the current step
        double weight = 0;                    // downward acceleration; units / ms²
        double deathTime = 0;                 // ms; the particle dies when `Particles::now` reaches this time
        double fadeOutTime = 0;
        double emitterScale = 1, emitterAlpha = 1;
        double ownAlpha = 1, alphaMin = 0, alphaMax = 1;
        int fxID = 0;
        bool isDead = false;
        WeakRef<ForceField> field;  // a field that contains the particle; only set for fields with callbacks

        std::shared_ptr<const PreparedParticleType::Look> look;  // image or text; changes only if animated
        Color color;
        double birthTime = 0;
        double ownScale = 1, scaleOutTime = 0;
        double lastTurnTime = -1000, nextDirection = 0, direction = 0;  // used by `randomMotionMode`
    };

    struct Step {
        double now;
        double ms, seconds;  // since the last step, multiplied by the time scale; never 0
    };

    // A force field in coordinates of this batch.
    struct LocalField {
        ForceField* field;
        int fxID;
        ForceField::Mode mode;
        bool hasListeners;
        Point center;
        double radius;
        double power;     // for kAttract and kPush; multiplied by the particle's distance from the edge
        Point direction;  // unit vector in the direction of the field
    };

    ParticleBatch(ParticleEmitter& emitter, std::shared_ptr<const PreparedParticleTypes> preparedTypes);
    ~ParticleBatch() override;

    void add(LiveParticle particle, const PreparedParticleType& preparedType);

    // Particles of `oldType` use `newType` from now on, but keep the values that they got at birth. They also
    // keep their image, unless `newType` has an `animation`.
    void changeType(const PreparedParticleType& oldType, const PreparedParticleType& newType);

    void advance(double now, double ms);
    void clear(const Particle* particle = nullptr);  // null: all particles
    size_t count() const;
    void collect(std::vector<const Particle*>& found) const;
    bool usesTypes(const PreparedParticleTypes& preparedTypes) const {
        return preparedTypes_.get() == &preparedTypes;
    }

    Rect box() const override;
    void draw(Painter& painter) const override;
    std::string_view kind() const override { return "particles"; }

protected:
    bool isAnchored() const override { return false; }
    bool isHit(Point local) const override { return particleAt(local) != nullptr; }

private:
    void advance(std::span<LiveParticle> chunk, const Step& step, const Transform& toContent,
                 const Rect& screen);
    // Also registers the touch and contact listeners that the type needs.
    void setPreparedType(LiveParticle& particle, const PreparedParticleType& preparedType);
    void findFields();
    void notifyDeath(const LiveParticle& particle);
    void notifyHit(const Physics::Body& body, Physics::Body& other);
    const LiveParticle* particleAt(Point local) const;

    WeakRef<ParticleEmitter> emitter_;
    std::shared_ptr<const PreparedParticleTypes> preparedTypes_;
    std::vector<LiveParticle> particles_;
    bool hasDeadParticles_ = false;
    std::vector<LocalField> fields_;  // used only in `advance`; a member, so that its memory is reused
};
