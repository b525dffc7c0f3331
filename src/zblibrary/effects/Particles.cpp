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
std::vector<WeakRef<ParticleBatch>> batches;
std::vector<WeakRef<ForceField>> allFields;

double timeScale = 1;
double totalFrozenTime = 0;  // ms; the current freeze is added when it ends
double freezeTime = 0;
bool frozen = false;
double lastTime = 0;
Subscription frames;

template <class T>
void sweep(std::vector<WeakRef<T>>& all) {
    std::erase_if(all, [](const WeakRef<T>& item) { return !item; });
}

// Also removes null references, but not while `frames` is active: `advanceAll` may be iterating over the list
// by index, and would then skip objects.
template <class T>
void add(std::vector<WeakRef<T>>& all, T& item) {
    if (!frames) sweep(all);
    all.emplace_back(item);
}

// Callbacks may add and remove objects. New objects in `all` are updated from the next frame on, and removed
// objects leave null references.
template <class T>
void advanceAll(std::vector<WeakRef<T>>& all, double time, double step) {
    for (size_t i = 0, count = all.size(); i < count; ++i)
        if (T* item = all[i].get()) Errors::protect([&] { item->advance(time, step); });
}

void advance() {
    if (frozen) return;
    const double time = now();
    double step = (time - std::exchange(lastTime, time)) * timeScale;
    if (step == 0) step = 1;
    advanceAll(emitters, time, step);
    advanceAll(batches, time, step);
    sweep(emitters);
    sweep(batches);
    sweep(allFields);
    if (batches.empty() && countEmitters(true) == 0) frames.cancel();
}

}  // namespace

void freeze() {
    if (std::exchange(frozen, true)) return;
    freezeTime = Clock::frameTimestamp();
    logDebug("Freeze() - PARTICLE SYSTEM FROZEN.");
}

void wake() {
    if (!std::exchange(frozen, false)) return;
    totalFrozenTime += Clock::frameTimestamp() - freezeTime;
    logDebug("WakeUp() - PARTICLE SYSTEM RESUMED.");
}

bool isFrozen() { return frozen; }
void setTimeScale(double factor) { timeScale = factor; }
double now() { return (frozen ? freezeTime : Clock::frameTimestamp()) - totalFrozenTime; }

size_t count() {
    size_t sum = 0;
    for (const auto& batch : batches)
        if (batch) sum += batch->count();
    return sum;
}

size_t countEmitters(bool activeOnly) {
    return static_cast<size_t>(std::ranges::count_if(
        emitters, [&](const auto& emitter) { return emitter && (!activeOnly || emitter->isActive()); }));
}

std::vector<const Particle*> all() {
    std::vector<const Particle*> found;
    for (const auto& batch : batches)
        if (batch) batch->collect(found);
    return found;
}

void clear(const Particle* particle) {
    for (const auto& batch : batches)
        if (batch) batch->clear(particle);
    if (!particle) logDebug("ClearParticles()");
}

void listEmitters() {
    std::set<std::string> types;
    std::string list;
    for (const auto& emitter : emitters) {
        if (!emitter) continue;
        list += fmt::format("\nEMITTER: '{}'\n", emitter->name);
        for (const auto& preparedType : emitter->preparedTypes()) {
            types.insert(fmt::format("- '{}'\n", preparedType->type.name));
            list += fmt::format("|-{}'\n", preparedType->type.name);
        }
    }
    const std::string line(27, '-');
    Journal::print(fmt::format("\n{}\n{} PARTICLE TYPES:\n{}\n{} EMITTERS:\n{}{}\n", line, types.size(),
                               fmt::join(types, ""), countEmitters(), list, line));
}

void include(ParticleEmitter& emitter) { add(emitters, emitter); }
void include(ParticleBatch& batch) { add(batches, batch); }
void include(ForceField& field) { add(allFields, field); }
const std::vector<WeakRef<ForceField>>& fields() { return allFields; }

void ensureRunning() {
    if (frames) return;
    lastTime = now();
    frames = Frame::onEach(advance);
}

}  // namespace Particles
