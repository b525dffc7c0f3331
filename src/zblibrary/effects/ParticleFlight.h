// The particles of one emitter that fly in one group. They stay there when the emitter moves or goes, and the
// flight ends with the last of them.
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "platform/Node.h"
#include "zblibrary/effects/ForceField.h"
#include "zblibrary/effects/ParticleKind.h"

class ParticleEmitter;

class ParticleFlight : public Node {
public:
    // What a particle brings along from its birth, beside what everybody may see. What every step needs comes
    // first: thousands of them pass through the memory in each frame.
    struct Flying : Particle {
        const ParticleKind* kind = nullptr;
        std::unique_ptr<Physics::Body> body;  // that moves it, if it has one
        Point last;                           // where it was before the step
        double weight = 0;                    // units / ms²
        double death = 0;                     // ms on the particles' clock
        double fadeOutTime = 0;
        double emitterScale = 1, emitterAlpha = 1;
        double ownAlpha = 1, alphaMin = 0, alphaMax = 1;
        int fxID = 0;
        bool isGone = false;
        Ref<ForceField> field;  // that it is in, and that must still be told when it leaves

        std::shared_ptr<const ParticleKind::Look> look;  // which it keeps when its type changes
        Color color;
        double birth = 0;
        double ownScale = 1, scaleOutTime = 0;
        double lastTurn = -1000, nextDirection = 0, direction = 0;  // of its random motion
    };

    struct Step {
        double now;
        double ms, seconds;  // since the last one
    };

    // A field as it lies in this group.
    struct Near {
        ForceField* field;
        int fxID;
        ForceField::Mode mode;
        bool isWatched;
        Point center;
        double radius;
        double power;     // that grows with each unit from its edge inwards
        Point direction;  // of the field, 1 long
    };

    ParticleFlight(ParticleEmitter& emitter, std::shared_ptr<const ParticleKinds> kinds);
    ~ParticleFlight() override;

    void add(Flying particle, const ParticleKind& kind);
    void change(const ParticleKind& before, const ParticleKind& now);  // what they live on by
    void advance(double now, double ms);
    void clear(const Particle* one = nullptr);  // all, or one
    size_t count() const;
    void collect(std::vector<const Particle*>& found) const;
    bool isOf(const ParticleKinds& kinds) const { return kinds_.get() == &kinds; }

    Rect box() const override;
    void draw(Painter& painter) const override;
    std::string_view kind() const override { return "particles"; }

protected:
    bool isAnchored() const override { return false; }
    bool isHit(Point local) const override { return particleAt(local) != nullptr; }

private:
    void advance(std::span<Flying> some, const Step& step, const Transform& toContent, const Rect& screen);
    void setKind(Flying& particle, const ParticleKind& kind);  // and listens for what it wants to hear
    void findFields();
    void tellDeath(const Flying& particle);
    void tellHit(const Physics::Body& body, Physics::Body& other);
    const Flying* particleAt(Point local) const;

    Ref<ParticleEmitter> emitter_;
    std::shared_ptr<const ParticleKinds> kinds_;
    std::vector<Flying> particles_;
    bool someAreGone_ = false;
    std::vector<Near> fields_;  // kept for its memory
};
