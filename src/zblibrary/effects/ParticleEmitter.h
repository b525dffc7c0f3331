// Emits particles: many small moving images, such as debris, dust and sparkles.
//
//     const ParticleType kSplinter{.image = "...-sheet.png",
//                                  .frames = {"wood1", "wood2"},
//                                  .velocityStart = 300};
//
//     top.add<ParticleEmitter>({.types = {{kSplinter, 4}}, .position = chest, .autoDestroy = true}).burst();
//
// emits 4 splinters at once. With `start` instead of `burst`, it would emit 4 per second.
//
// By default, particles appear in the emitter's parent. Nodes that are added to the parent after the start of
// the emitter cover the particles.
//
// A new particle copies the emitter's position, rotation, scale and alpha, and ignores later changes of them.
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
        double emissionRate = 1;                                    // particles per second
        double duration = std::numeric_limits<double>::infinity();  // ms
        double delay = 0;                                           // ms before the emission starts
    };
    // A line of connected segments. Particles start at random points on it and fly at right angles to their
    // segment. For example, they fly up from a segment that leads to the right.
    struct EmissionPath {
        struct Segment {
            double length = 0;
            double angle = 0;  // degrees, clockwise; 0 leads to the right
        };
        std::vector<Segment> segments;
        // True: particles fly in the emitter's direction, not at right angles to their segment.
        bool useEmitterRotation = false;
        bool cornersOnly = false;  // particles start only at the first point of each segment
    };
    struct EmitterSound {
        const SoundInfo* sound = nullptr;
        double delay = 0;  // ms after the start of the emitter; no sound if the emitter stops earlier
        bool stopsWithEmitter = false;
    };
    struct Params {
        std::string name;
        std::vector<Source> types;
        Point position;
        bool loop = false;         // starts again after all types have finished
        bool autoDestroy = false;  // removes itself after all types have finished, unless `loop` is set
        EmissionPath outline;
        EmitterSound sound;      // played once after each start
        bool debugDraw = false;  // shows the outline, and the emitter's direction as an arrow
    };
    explicit ParticleEmitter(const Params& params);
    ~ParticleEmitter() override;

    void start();
    void burst();  // emits the particles of one second in one frame; with `loop`, again in every frame
    void stop();   // existing particles continue
    bool isActive() const { return isActive_; }

    // The next three functions only affect particles that are emitted afterwards.
    void setTypes(const std::vector<Source>& types);  // restarts the emitter if it is active
    void setEmissionRate(size_t type, double perSecond);
    void setOutline(EmissionPath outline);
    // Replaces the sound. If the old sound has `stopsWithEmitter`, it stops. The emitter plays only one sound
    // after each start, so the new sound may have to wait for the next start.
    void setSound(EmitterSound sound);

    // Changes a type without starting the emission again. Existing particles of the type keep their current
    // state, but rotate, scale and fade like the new type from now on. They keep their image, unless the new
    // type has an `animation`.
    void setType(size_t type, const ParticleType& changed);

    // While the emitter is active, it moves with `target`, which may be in another group. To stop following,
    // call `follow({})`.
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

    // Called when a particle dies, but not for cleared particles, and not after the emitter was removed.
    Callback<void(const Particle&)> onParticleKilled;

    Rect box() const override { return {}; }
    std::string_view kind() const override { return "emitter"; }

    void advance(double now, double step);  // called by `Particles` in each frame; times in ms
    bool emitsInto(const ParticleBatch& batch) const { return isActive_ && batch.usesTypes(*preparedTypes_); }

protected:
    void onRemove() override;

private:
    struct Emission {
        double rate, duration, delay;
        double startTime = 0;
        double pendingParticles = 0;  // number of particles that are due, but not emitted yet, such as 0.4
        bool isActive = false;
        double nextOffset = 0;  // where the next particle starts, in units or degrees; see `emissionStep`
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

    const bool isLooping_, destroysItself_, debugDraw_;
    std::shared_ptr<PreparedParticleTypes> preparedTypes_;
    std::vector<Emission> emissions_;  // one for each type
    // The existing particles, also those of types that `setTypes` has replaced.
    std::vector<WeakRef<ParticleBatch>> batches_;
    EmissionPath outline_;
    std::vector<Point> corners_;  // start of each segment of the outline, and the end of the last one
    WeakRef<Node> debugOutline_;
    EmitterSound sound_;
    Follow followSettings_;
    bool isActive_ = false;
    bool isBurst_ = false;
    double startTime_ = 0;
    bool isSoundDue_ = false;     // true from a start of the emitter until the sound is played
    bool mustStopSound_ = false;  // true while a sound with `stopsWithEmitter` may be playing
};
