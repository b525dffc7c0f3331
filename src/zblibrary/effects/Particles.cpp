#include "zblibrary/effects/Particles.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>
#include <string>
#include <utility>

#include "platform/Clock.h"
#include "platform/Errors.h"
#include "platform/Frame.h"
#include "zblibrary/effects/ForceField.h"
#include "zblibrary/effects/ParticleBatch.h"
#include "zblibrary/effects/ParticleEmitter.h"

namespace Particles {

namespace {

std::vector<WeakRef<ParticleEmitter>> emitters;
std::vector<WeakRef<ParticleBatch>> flights;
std::vector<WeakRef<ForceField>> allFields;

double timeScale = 1;
double lostTime = 0;  // ms spent frozen
double frozenAt = 0;
bool frozen = false;
double lastTime = 0;
Subscription frames;

template <class T>
void sweep(std::vector<WeakRef<T>>& all) {
    std::erase_if(all, [](const WeakRef<T>& one) { return !one; });
}

// The room of what has gone is given back between the steps only: a step goes through the list by index.
template <class T>
void add(std::vector<WeakRef<T>>& all, T& one) {
    if (!frames) sweep(all);
    all.emplace_back(one);
}

// What is added meanwhile waits for the next step; nothing is skipped when another one goes.
template <class T>
void advanceAll(std::vector<WeakRef<T>>& all, double time, double step) {
    for (size_t i = 0, count = all.size(); i < count; ++i)
        if (T* one = all[i].get()) Errors::protect([&] { one->advance(time, step); });
}

void advance() {
    if (frozen) return;
    const double time = now();
    double step = (time - std::exchange(lastTime, time)) * timeScale;
    if (step == 0) step = 1;
    advanceAll(emitters, time, step);
    advanceAll(flights, time, step);
    sweep(emitters);
    sweep(flights);
    sweep(allFields);
    if (flights.empty() && countEmitters(true) == 0) frames.cancel();
}

}  // namespace

void freeze() {
    if (std::exchange(frozen, true)) return;
    frozenAt = Clock::frameTimestamp();
    logDebug("Freeze() - PARTICLE SYSTEM FROZEN.");
}

void wake() {
    if (!std::exchange(frozen, false)) return;
    lostTime += Clock::frameTimestamp() - frozenAt;
    logDebug("WakeUp() - PARTICLE SYSTEM RESUMED.");
}

bool isFrozen() { return frozen; }
void setTimeScale(double factor) { timeScale = factor; }
double now() { return (frozen ? frozenAt : Clock::frameTimestamp()) - lostTime; }

size_t count() {
    size_t sum = 0;
    for (const auto& flight : flights)
        if (flight) sum += flight->count();
    return sum;
}

size_t countEmitters(bool activeOnly) {
    return static_cast<size_t>(std::ranges::count_if(
        emitters, [&](const auto& emitter) { return emitter && (!activeOnly || emitter->isActive()); }));
}

std::vector<const Particle*> all() {
    std::vector<const Particle*> found;
    for (const auto& flight : flights)
        if (flight) flight->collect(found);
    return found;
}

void clear(const Particle* one) {
    for (const auto& flight : flights)
        if (flight) flight->clear(one);
    if (!one) logDebug("ClearParticles()");
}

void listEmitters() {
    std::set<std::string> types;
    std::string list;
    for (const auto& emitter : emitters) {
        if (!emitter) continue;
        list += fmt::format("\nEMITTER: '{}'\n", emitter->name);
        for (const auto& kind : emitter->preparedTypes()) {
            types.insert(fmt::format("- '{}'\n", kind->type.name));
            list += fmt::format("|-{}'\n", kind->type.name);
        }
    }
    const std::string line(27, '-');
    Journal::print(fmt::format("\n{}\n{} PARTICLE TYPES:\n{}\n{} EMITTERS:\n{}{}\n", line, types.size(),
                               fmt::join(types, ""), countEmitters(), list, line));
}

void include(ParticleEmitter& emitter) { add(emitters, emitter); }
void include(ParticleBatch& batch) { add(flights, batch); }
void include(ForceField& field) { add(allFields, field); }
const std::vector<WeakRef<ForceField>>& fields() { return allFields; }

void ensureRunning() {
    if (frames) return;
    lastTime = now();
    frames = Frame::onEach(advance);
}

}  // namespace Particles
