// All particles of the program at once. They have a clock of their own, which stands still while they are
// frozen.
#pragma once

#include <cstddef>
#include <vector>

#include "platform/Ref.h"

class ForceField;
class ParticleEmitter;
class ParticleFlight;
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
std::vector<const Particle*> all();         // they hold until the next frame
void clear(const Particle* one = nullptr);  // all of them, or one

// For developers: the names of all types and emitters, on the console.
void listEmitters();

double now();  // ms on their clock

// Emitters, flights and fields take part by themselves, for as long as they live.
void include(ParticleEmitter& emitter);
void include(ParticleFlight& flight);
void include(ForceField& field);
const std::vector<Ref<ForceField>>& fields();  // the oldest first
void run();                                    // until nothing is left to do

}  // namespace Particles
