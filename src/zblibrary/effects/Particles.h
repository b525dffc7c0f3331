// All particles of the program at once. They have a clock of their own, which stands still while they are
// frozen.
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

// Nothing moves and no emitter starts until `wake`.
void freeze();
void wake();
bool isFrozen();

// Stretches their movement alone: lives, delays and emissions keep their length.
void setTimeScale(double factor);

size_t count();
size_t countEmitters(bool activeOnly = false);
std::vector<const Particle*> all();              // they hold until the next frame
void clear(const Particle* particle = nullptr);  // all of them, or one

// For developers: the names of all types and emitters, on the console.
void listEmitters();

// Also for them: there, too, what happens to emitters and fields. Off unless the build is for developers.
inline bool debug = isDebugBuild;
inline void enableDebug(bool state) { debug = state; }

double now();  // ms on their clock

// Emitters, flights and fields take part by themselves, for as long as they live.
void include(ParticleEmitter& emitter);
void include(ParticleBatch& batch);
void include(ForceField& field);
const std::vector<WeakRef<ForceField>>& fields();  // the oldest first
void ensureRunning();                              // until nothing is left to do

// Only while debugging is enabled.
template <class... Details>
void logDebug(fmt::format_string<Details...> format, const Details&... details) {
    if (debug) Journal::print("--> Particles." + fmt::vformat(format, fmt::make_format_args(details...)));
}

}  // namespace Particles
