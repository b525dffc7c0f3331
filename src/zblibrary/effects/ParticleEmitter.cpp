#include "zblibrary/effects/ParticleEmitter.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Checked.h"
#include "platform/Errors.h"
#include "platform/Frame.h"
#include "platform/Shape.h"
#include "zblibrary/core/Random.h"
#include "zblibrary/effects/Directions.h"
#include "zblibrary/effects/Particles.h"

namespace {

constexpr double kMostInFrame = 10'000;   // particles of a type
constexpr double kGravity = 0.98 / 1000;  // units / ms² for a weight of 1

double checkedRate(double perSecond) {
    constexpr double kMost = 100'000;
    return checked(perSecond, "ParticleEmitter: emissionRate", -kMost, kMost);
}

double varied(double value, double variation) { return value + randomBetween(0, variation); }

bool mayStart() {
    if (!Particles::isFrozen()) return true;
    Errors::warn("!!! Particles.StartEmitter(): CANNOT START EMITTER WHILE SYSTEM IS FROZEN. RESUME FIRST!");
    return false;
}

std::shared_ptr<PreparedParticleTypes> kindsFrom(const std::vector<ParticleEmitter::Source>& sources) {
    auto kinds = std::make_shared<PreparedParticleTypes>();
    for (const auto& source : sources) kinds->push_back(std::make_unique<PreparedParticleType>(source.type));
    return kinds;
}

}  // namespace

ParticleEmitter::ParticleEmitter(const Params& params)
    : loops_(params.loop), destroysItself_(params.autoDestroy), debugDraw_(params.debugDraw) {
    name = params.name;
    moveTo(params.position);
    Particles::logDebug("CreateEmitter(): ADDED EMITTER '{}'", name);
    if (debugDraw_) add<Line>({.points = {{-8, 0}, {8, 0}, {0, -24}}, .width = 3, .closed = true});
    setTypes(params.types);
    setOutline(params.outline);
    setSound(params.sound);
    Particles::include(*this);
}

ParticleEmitter::~ParticleEmitter() = default;

void ParticleEmitter::setTypes(const std::vector<Source>& types) {
    std::vector<Emission> emissions;
    for (const Source& source : types)
        emissions.push_back(
            {.rate = checkedRate(source.emissionRate), .duration = source.duration, .delay = source.delay});
    if (!emissions_.empty())
        Particles::logDebug("RemoveParticleType(): REMOVED {} PARTICLE TYPE(S) FROM EMITTER '{}'.",
                            emissions_.size(), name);
    preparedTypes_ = kindsFrom(types);
    emissions_ = std::move(emissions);
    for (const auto& kind : *preparedTypes_)
        Particles::logDebug("AddParticleType(): ADDED PARTICLE TYPE '{}' TO EMITTER '{}'.", kind->type.name,
                            name);
    if (isActive_) begin(isBurst_);
}

void ParticleEmitter::setType(size_t type, const ParticleType& changed) {
    auto& kind = checkedAt(*preparedTypes_, static_cast<int>(type), 0, "ParticleEmitter: type");
    auto next = std::make_unique<const PreparedParticleType>(changed);
    for (const auto& flight : batches_)
        if (flight) flight->change(*kind, *next);
    std::swap(kind, next);
    // A flight that has just been removed goes on to the end of its step.
    Frame::atEnd([replaced = std::shared_ptr(std::move(next))] {});
}

void ParticleEmitter::setOutline(Outline outline) {
    if (!outline.parts.empty())
        Particles::logDebug("AddCustomEmissionShape(): ADDED EMISSION SHAPE TO EMITTER '{}'", name);
    else if (!outline_.parts.empty())
        Particles::logDebug("DeleteEmissionShape(): REMOVED EMISSION SHAPE FROM EMITTER '{}'", name);
    outline_ = std::move(outline);
    corners_ = {Point{}};
    for (const Outline::Part& part : outline_.parts)
        corners_.push_back(corners_.back() + unitVector(part.angle + 90) * part.length);
    if (!debugDraw_) return;
    if (debugOutline_) debugOutline_->remove();
    if (corners_.size() == 1) return;
    debugOutline_ = add<Line>({.points = corners_});
    debugOutline_->tint = {1, 1, 0};
}

void ParticleEmitter::setSound(EmitterSound noise) {
    if (std::exchange(mustStopSound_, false)) ZBAudio::stopSound(*sound_.sound);
    if (noise.sound)
        Particles::logDebug("SetEmitterSound(): ATTACHED SOUND TO EMITTER '{}'.", name);
    else if (sound_.sound)
        Particles::logDebug("SetEmitterSound(): REMOVED SOUND FROM EMITTER '{}'.", name);
    sound_ = noise;
}

void ParticleEmitter::start() {
    if (mayStart()) begin(false);
}
void ParticleEmitter::burst() {
    if (mayStart()) begin(true);
}

void ParticleEmitter::begin(bool isBurst) {
    isActive_ = true;
    isBurst_ = isBurst;
    startTime_ = Particles::now();
    isSoundDue_ = true;
    for (size_t i = 0; i < emissions_.size(); ++i) {
        Emission& emission = emissions_[i];
        emission.startTime = startTime_ + emission.delay;
        emission.pendingParticles = 0;
        emission.isActive = true;
        if (parent()) batchFor(i);
    }
    Particles::ensureRunning();
    Particles::logDebug("StartEmitter(): EMITTER '{}' STARTED.", name);
}

void ParticleEmitter::stop() {
    if (std::exchange(mustStopSound_, false)) ZBAudio::stopSound(*sound_.sound);
    for (Emission& emission : emissions_) emission.isActive = false;
    if (std::exchange(isActive_, false)) Particles::logDebug("StopEmitter(): EMITTER '{}' STOPPED.", name);
}

void ParticleEmitter::onRemove() {
    stop();
    Particles::logDebug("DeleteEmitter(): DELETED EMITTER '{}'", name);
}

void ParticleEmitter::setEmissionRate(size_t type, double perSecond) {
    checkedAt(emissions_, static_cast<int>(type), 0, "ParticleEmitter: type").rate = checkedRate(perSecond);
}

size_t ParticleEmitter::countParticles() const {
    size_t sum = 0;
    for (const auto& flight : batches_)
        if (flight) sum += flight->count();
    return sum;
}

void ParticleEmitter::clearParticles() {
    for (const auto& flight : batches_)
        if (flight) flight->clear();
    Particles::logDebug("ClearParticles()");
}

void ParticleEmitter::advance(double now, double step) {
    if (!isActive_ || !parent()) return;
    followTarget();
    playSoundIfDue(now);
    for (size_t i = 0; i < emissions_.size(); ++i) {
        Emission& emission = emissions_[i];
        if (!emission.isActive || emission.startTime >= now) continue;
        emission.pendingParticles =
            isBurst_ ? emission.rate : emission.pendingParticles + emission.rate / 1000 * step;
        emission.pendingParticles = std::min(emission.pendingParticles, kMostInFrame);
        for (; emission.pendingParticles >= 1; --emission.pendingParticles) emit(i, now);
        if (isBurst_ || emission.startTime + emission.duration < now) emission.isActive = false;
    }
    if (std::ranges::any_of(emissions_, &Emission::isActive)) return;
    if (loops_) return begin(isBurst_);
    stop();
    if (destroysItself_) remove();
}

void ParticleEmitter::followTarget() {
    const Node* target = follow_.target.get();
    if (!target || !target->parent()) return;
    moveTo(parent()->contentToLocal(target->parent()->localToContent(target->position() + follow_.offset)));
    if (follow_.followRotation) rotation = target->rotation + follow_.rotationOffset;
}

// The noise of the start before ends first: one that lasts would be heard twice.
void ParticleEmitter::playSoundIfDue(double now) {
    if (!isSoundDue_ || !sound_.sound || now - startTime_ <= sound_.delay) return;
    isSoundDue_ = ZBAudio::playSingleSound(*sound_.sound) == 0;
    mustStopSound_ = sound_.stopsWithEmitter;
}

ParticleEmitter::SpawnPoint ParticleEmitter::spawnPoint() const {
    if (outline_.parts.empty()) return {position(), rotation};
    const auto chosen = std::uniform_int_distribution<size_t>(0, outline_.parts.size() - 1)(randomEngine());
    const Outline::Part& part = outline_.parts[chosen];
    Point place = corners_[chosen];
    if (!outline_.cornersOnly) place = place + unitVector(part.angle + 90) * randomBetween(0, part.length);
    return {toParent()(place), outline_.useEmitterRotation ? rotation : rotation + part.angle};
}

void ParticleEmitter::emit(size_t number, double now) {
    const PreparedParticleType& kind = *(*preparedTypes_)[number];
    const ParticleType& type = kind.type;
    Emission& emission = emissions_[number];
    const auto [middle, ahead] = spawnPoint();
    const double radius = type.emissionRadius * xScale;

    // By chance, or a step further than the last one.
    const auto along = [&](double whole) {
        if (!type.emissionStep) return randomBetween(0, whole);
        const double place = emission.lastStep;
        emission.lastStep += *type.emissionStep;
        if (emission.lastStep > whole) emission.lastStep = 0;
        return place;
    };
    Point place = middle;
    switch (type.emissionShape) {
        case ParticleType::Shape::kPoint: break;
        case ParticleType::Shape::kLine:
            place = middle + unitVector(ahead - 90) * (radius - along(2 * radius));
            break;
        case ParticleType::Shape::kRing: place = middle + unitVector(along(360)) * radius; break;
        case ParticleType::Shape::kDisc:
            place = middle + unitVector(along(360)) * randomBetween(0, radius);
            break;
    }
    place = place + type.offset * xScale;

    double direction = ahead;
    double turned = varied(type.rotationStart, type.rotationVariation);
    if (type.faceEmitter)
        turned = direction = angleOf(place - middle) - (*type.faceEmitter ? 180 : 0);
    else if (type.useEmitterRotation)
        turned += ahead;
    const Point way =
        unitVector(direction + type.directionStart + type.directionVariation * randomBetween(-0.5, 0.5));
    const auto speed = [&] { return varied(type.velocityStart, type.velocityVariation) / 1000; };

    ParticleBatch& flight = batchFor(number);
    if (flight.parent() != parent()) place = flight.parent()->contentToLocal(parent()->localToContent(place));

    ParticleBatch::LiveParticle particle;
    particle.look = type.animation ? kind.looks.front() : randomElement(kind.looks);
    particle.position = particle.lastPosition = place;
    particle.velocity = {way.x * speed(), way.y * speed()};
    particle.weight = varied(type.weight, type.weightVariation) * kGravity;
    particle.rotation = particle.nextDirection = particle.direction = turned;
    particle.ownScale = varied(type.scaleStart, type.scaleVariation);
    particle.emitterScale = xScale;
    particle.scale = particle.ownScale * xScale;
    particle.ownAlpha = varied(type.alphaStart, type.alphaVariation);
    particle.emitterAlpha = alpha;
    particle.alphaMin = varied(type.alphaMin, type.alphaMinVariation);
    particle.alphaMax = varied(type.alphaMax, type.alphaMaxVariation);
    particle.color = type.colorStart;
    particle.birthTime = now;
    particle.deathTime = now + type.lifeTime;
    particle.scaleOutTime = now + type.scaleOutDelay;
    particle.fadeOutTime = now + type.fadeOutDelay;
    if (type.physics) {
        particle.scale = 1;
        Physics::Body::Params body = *type.physics;
        if (body.parts.empty()) body.parts = {{PhysicsPart::rectangle(particle.look->rect)}};
        particle.body = std::make_unique<Physics::Body>(body, place);
        particle.body->moveTo(place, turned);
        particle.body->setVelocity(particle.velocity * 1000);
        particle.body->setAngularVelocity(type.rotationChange);
    }
    flight.add(std::move(particle), kind);
    if (type.sound) ZBAudio::playSound(*type.sound);
}

// Types that fly in the same group share one.
ParticleBatch& ParticleEmitter::batchFor(size_t type) {
    const ParticleType& wanted = (*preparedTypes_)[type]->type;
    Group& group = wanted.drawParent ? *wanted.drawParent : *parent();
    for (const auto& flight : batches_)
        if (flight && flight->parent() == &group && flight->isOf(*preparedTypes_)) return *flight;
    std::erase_if(batches_, [](const auto& flight) { return !flight; });
    return *batches_.emplace_back(group.add<ParticleBatch>(*this, preparedTypes_));
}
