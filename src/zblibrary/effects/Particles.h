// Functions for the particles of all ParticleEmitters. These particles have their own clock, which stops
// while they are frozen.
#pragma once

#include <fmt/format.h>

#include <cstddef>
#include <vector>

#include "platform/Journal.h"
#include "platform/WeakRef.h"
#include "zblibrary/core/DebugBuild.h"

class ForceField;
class ParticleEmitter;
class ParticleBatch;
struct Particle;

namespace Particles {

// Stops all particles and emitters until `wake`. In the meantime, emitters can't be started. Doesn't stop
// the physics bodies of particles.
void freeze();
void wake();
bool isFrozen();

// Scales the emission rate and the speed at which particles move, rotate, grow and fade. Lifetimes, delays,
// durations and physics bodies aren't scaled. To stop particles, use `freeze` instead of 0.
void setTimeScale(double factor);

size_t count();
size_t countEmitters(bool activeOnly = false);
std::vector<const Particle*> all();              // the pointers are valid until the next update
void clear(const Particle* particle = nullptr);  // null: all particles

// Prints the names of all particle types and emitters.
void listEmitters();

// Whether events are logged, such as the creation of an emitter. Default: only in debug builds.
inline bool debug = isDebugBuild;
inline void enableDebug(bool state) { debug = state; }

double now();  // ms; stands still while the particles are frozen

// Called by the constructors. Registers the object until it is removed.
void include(ParticleEmitter& emitter);
void include(ParticleBatch& batch);
void include(ForceField& field);
const std::vector<WeakRef<ForceField>>& fields();  // oldest first; may contain null

// Starts to update all particles and emitters in each frame. The updates stop automatically when there are no
// particles and no active emitters.
void ensureRunning();

template <class... Details>
void logDebug(fmt::format_string<Details...> format, const Details&... details) {
    if (debug) Journal::print("--> Particles." + fmt::vformat(format, fmt::make_format_args(details...)));
}

}  // namespace Particles
