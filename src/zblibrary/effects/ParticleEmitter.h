// Debris, dust and sparkles: many small pictures, each on a way of its own.
//
//     const ParticleType kSplinter{.image = "...-sheet.png",
//                                  .frames = {"wood1", "wood2"},
//                                  .velocityStart = 300};
//
//     top.add<ParticleEmitter>({.types = {{kSplinter, 4}}, .position = chest, .autoDestroy = true}).burst();
//
// Particles fly in the emitter's parent, above what lies there when it starts. Its place, turn, scale and
// alpha count at the moment of their birth only: afterwards it may move or go.
#pragma once

#include <limits>
#include <memory>
#include <vector>

#include "platform/Callback.h"
#include "platform/Node.h"
#include "zblibrary/effects/ParticleBatch.h"
#include "zblibrary/effects/ParticleType.h"

class ParticleEmitter : public Group {
public:
    struct Source {
        ParticleType type;
        double emissionRate = 1;                                    // particles a second
        double duration = std::numeric_limits<double>::infinity();  // ms
        double delay = 0;                                           // ms before that
    };
    // A connected line, anywhere on which particles begin. They set out at right angles to their part of it:
    // up from one that leads to the right.
    struct Outline {
        struct Segment {
            double length = 0;
            double angle = 0;  // 0 leads to the right
        };
        std::vector<Segment> segments;
        bool useEmitterRotation = false;  // they set out in the emitter's direction
        bool cornersOnly = false;         // they begin where parts do
    };
    struct EmitterSound {
        const SoundInfo* sound = nullptr;
        double delay = 0;  // ms
        bool stopsWithEmitter = false;
    };
    struct Params {
        std::string name;
        std::vector<Source> types;
        Point position;
        bool loop = false;         // starts again when all types are through
        bool autoDestroy = false;  // or removes itself
        Outline outline;
        EmitterSound sound;      // at each start
        bool debugDraw = false;  // an arrow and its outline, for whoever lays it out
    };
    explicit ParticleEmitter(const Params& params);
    ~ParticleEmitter() override;

    void start();
    void burst();  // what a second would bring, all in one frame; with `loop`, in every frame
    void stop();   // what is on its way goes on
    bool isActive() const { return isActive_; }

    // Free to change while it runs; what is on its way goes on. With new types a running emitter starts
    // anew. A noise is heard once after each start, whichever it is by then.
    void setTypes(const std::vector<Source>& types);
    void setEmissionRate(size_t type, double perSecond);
    void setOutline(Outline outline);
    void setSound(EmitterSound sound);

    // The emission goes on. What is on its way keeps its picture, and what it began with: from now on it
    // turns, grows and fades as the changed type says.
    void setType(size_t type, const ParticleType& changed);

    // Keeps it at a node, also in another group, until it is told to follow nobody.
    struct Follow {
        WeakRef<Node> target;
        Point offset;
        bool followRotation = false;
        double rotationOffset = 0;
    };
    void follow(Follow settings) { followSettings_ = std::move(settings); }

    const PreparedParticleTypes& preparedTypes() const { return *preparedTypes_; }
    size_t countParticles() const;
    void clearParticles();

    // Told before it goes. Nobody is told once the emitter has gone.
    Callback<void(const Particle&)> onParticleKilled;

    Rect box() const override { return {}; }
    std::string_view kind() const override { return "emitter"; }

    void advance(double now, double step);  // the particles' own clock does this
    bool emitsInto(const ParticleBatch& batch) const { return isActive_ && batch.usesTypes(*preparedTypes_); }

protected:
    void onRemove() override;

private:
    struct Emission {
        double rate, duration, delay;
        double startTime = 0;
        double pendingParticles = 0;  // particles, with a fraction
        bool isActive = false;
        double nextOffset = 0;  // where the next one begins, if not by chance
    };
    struct SpawnPoint {
        Point position;
        double direction;
    };

    void startEmission(bool isBurst);
    void followTarget();
    void playSoundIfDue(double now);
    void emit(size_t index, double now);
    SpawnPoint spawnPoint() const;
    ParticleBatch& batchFor(size_t type);

    const bool loops_, destroysItself_, debugDraw_;
    std::shared_ptr<PreparedParticleTypes> preparedTypes_;
    std::vector<Emission> emissions_;              // one for each kind
    std::vector<WeakRef<ParticleBatch>> batches_;  // also of kinds that it had before
    Outline outline_;
    std::vector<Point> corners_;  // of the outline
    WeakRef<Node> debugOutline_;
    EmitterSound sound_;
    Follow followSettings_;
    bool isActive_ = false;
    bool isBurst_ = false;
    double startTime_ = 0;
    bool isSoundDue_ = false;     // since that start
    bool mustStopSound_ = false;  // until it stops
};
