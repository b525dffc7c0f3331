// The particles of one emitter that fly in one group. They stay there when the emitter moves or goes, and the
// flight ends with the last of them.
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
    // What a particle brings along from its birth, beside what everybody may see. What every step needs comes
    // first: thousands of them pass through the memory in each frame.
    struct LiveParticle : Particle {
        const PreparedParticleType* preparedType = nullptr;
        std::unique_ptr<Physics::Body> body;  // that moves it, if it has one
        Point lastPosition;                   // where it was before the step
        double weight = 0;                    // units / ms²
        double deathTime = 0;                 // ms on the particles' clock
        double fadeOutTime = 0;
        double emitterScale = 1, emitterAlpha = 1;
        double ownAlpha = 1, alphaMin = 0, alphaMax = 1;
        int fxID = 0;
        bool isDead = false;
        WeakRef<ForceField> field;  // that it is in, and that must still be told when it leaves

        std::shared_ptr<const PreparedParticleType::Look> look;  // which it keeps when its type changes
        Color color;
        double birthTime = 0;
        double ownScale = 1, scaleOutTime = 0;
        double lastTurnTime = -1000, nextDirection = 0, direction = 0;  // of its random motion
    };

    struct Step {
        double now;
        double ms, seconds;  // since the last one
    };

    // A field as it lies in this group.
    struct LocalField {
        ForceField* field;
        int fxID;
        ForceField::Mode mode;
        bool hasListeners;
        Point center;
        double radius;
        double power;     // that grows with each unit from its edge inwards
        Point direction;  // of the field, 1 long
    };

    ParticleBatch(ParticleEmitter& emitter, std::shared_ptr<const PreparedParticleTypes> preparedTypes);
    ~ParticleBatch() override;

    void add(LiveParticle particle, const PreparedParticleType& preparedType);

    // Particles of `oldType` use `newType` from now on, but keep their image and their values at birth.
    void changeType(const PreparedParticleType& oldType, const PreparedParticleType& newType);

    void advance(double now, double ms);
    void clear(const Particle* particle = nullptr);  // all, or one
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
    std::vector<LocalField> fields_;  // kept for its memory
};
