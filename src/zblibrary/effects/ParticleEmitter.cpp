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

constexpr double kMaxParticlesPerFrame = 10'000;  // limit for each type
constexpr double kGravity = 0.98 / 1000;          // units / ms² for a weight of 1

double checkedRate(double perSecond) {
    constexpr double kMaxRate = 100'000;
    return checked(perSecond, "ParticleEmitter: emissionRate", -kMaxRate, kMaxRate);
}

double varied(double value, double variation) { return value + randomBetween(0, variation); }

bool mayStart() {
    if (!Particles::isFrozen()) return true;
    Errors::warn("!!! Particles.StartEmitter(): CANNOT START EMITTER WHILE SYSTEM IS FROZEN. RESUME FIRST!");
    return false;
}

std::shared_ptr<PreparedParticleTypes> prepareTypes(const std::vector<ParticleEmitter::Source>& sources) {
    auto preparedTypes = std::make_shared<PreparedParticleTypes>();
    for (const auto& source : sources)
        preparedTypes->push_back(std::make_unique<PreparedParticleType>(source.type));
    return preparedTypes;
}

}  // namespace

ParticleEmitter::ParticleEmitter(const Params& params)
    : isLooping_(params.loop), destroysItself_(params.autoDestroy), debugDraw_(params.debugDraw) {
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
    preparedTypes_ = prepareTypes(types);
    emissions_ = std::move(emissions);
    for (const auto& preparedType : *preparedTypes_)
        Particles::logDebug("AddParticleType(): ADDED PARTICLE TYPE '{}' TO EMITTER '{}'.",
                            preparedType->type.name, name);
    if (isActive_) startEmission(isBurst_);
}

void ParticleEmitter::setType(size_t type, const ParticleType& changed) {
    auto& preparedType = checkedAt(*preparedTypes_, static_cast<int>(type), 0, "ParticleEmitter: type");
    auto next = std::make_unique<const PreparedParticleType>(changed);
    for (const auto& batch : batches_)
        if (batch) batch->changeType(*preparedType, *next);
    std::swap(preparedType, next);
    // Destroys the old type at the end of the frame, because a batch that was just removed may still use it.
    Frame::atEnd([replaced = std::shared_ptr(std::move(next))] {});
}

void ParticleEmitter::setOutline(EmissionPath outline) {
    if (!outline.segments.empty())
        Particles::logDebug("AddCustomEmissionShape(): ADDED EMISSION SHAPE TO EMITTER '{}'", name);
    else if (!outline_.segments.empty())
        Particles::logDebug("DeleteEmissionShape(): REMOVED EMISSION SHAPE FROM EMITTER '{}'", name);
    outline_ = std::move(outline);
    corners_ = {Point{}};
    for (const EmissionPath::Segment& segment : outline_.segments)
        corners_.push_back(corners_.back() + unitVector(segment.angle + 90) * segment.length);
    if (!debugDraw_) return;
    if (debugOutline_) debugOutline_->remove();
    if (corners_.size() == 1) return;
    debugOutline_ = add<Line>({.points = corners_});
    debugOutline_->tint = {1, 1, 0};
}

void ParticleEmitter::setSound(EmitterSound sound) {
    if (std::exchange(mustStopSound_, false)) ZBAudio::stopSound(*sound_.sound);
    if (sound.sound)
        Particles::logDebug("SetEmitterSound(): ATTACHED SOUND TO EMITTER '{}'.", name);
    else if (sound_.sound)
        Particles::logDebug("SetEmitterSound(): REMOVED SOUND FROM EMITTER '{}'.", name);
    sound_ = sound;
}

void ParticleEmitter::start() {
    if (mayStart()) startEmission(false);
}
void ParticleEmitter::burst() {
    if (mayStart()) startEmission(true);
}

void ParticleEmitter::startEmission(bool isBurst) {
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
    for (const auto& batch : batches_)
        if (batch) sum += batch->count();
    return sum;
}

void ParticleEmitter::clearParticles() {
    for (const auto& batch : batches_)
        if (batch) batch->clear();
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
        emission.pendingParticles = std::min(emission.pendingParticles, kMaxParticlesPerFrame);
        for (; emission.pendingParticles >= 1; --emission.pendingParticles) emit(i, now);
        if (isBurst_ || emission.startTime + emission.duration < now) emission.isActive = false;
    }
    if (std::ranges::any_of(emissions_, &Emission::isActive)) return;
    if (isLooping_) return startEmission(isBurst_);
    stop();
    if (destroysItself_) remove();
}

void ParticleEmitter::followTarget() {
    const Node* target = followSettings_.target.get();
    if (!target || !target->parent()) return;
    moveTo(parent()->contentToLocal(
        target->parent()->localToContent(target->position() + followSettings_.offset)));
    if (followSettings_.followRotation) rotation = target->rotation + followSettings_.rotationOffset;
}

// If the sound is still playing since the emitter's previous start, it starts from the beginning. So the
// emitter never plays it twice at the same time.
void ParticleEmitter::playSoundIfDue(double now) {
    if (!isSoundDue_ || !sound_.sound || now - startTime_ <= sound_.delay) return;
    isSoundDue_ = ZBAudio::playSingleSound(*sound_.sound) == 0;
    mustStopSound_ = sound_.stopsWithEmitter;
}

ParticleEmitter::SpawnPoint ParticleEmitter::spawnPoint() const {
    if (outline_.segments.empty()) return {position(), rotation};
    const auto segmentIndex =
        std::uniform_int_distribution<size_t>(0, outline_.segments.size() - 1)(randomEngine());
    const EmissionPath::Segment& segment = outline_.segments[segmentIndex];
    Point point = corners_[segmentIndex];
    if (!outline_.cornersOnly)
        point = point + unitVector(segment.angle + 90) * randomBetween(0, segment.length);
    return {toParent()(point), outline_.useEmitterRotation ? rotation : rotation + segment.angle};
}

void ParticleEmitter::emit(size_t index, double now) {
    const PreparedParticleType& preparedType = *(*preparedTypes_)[index];
    const ParticleType& type = preparedType.type;
    Emission& emission = emissions_[index];
    const auto [origin, emitterDirection] = spawnPoint();
    const double radius = type.emissionRadius * xScale;

    // Returns a random number between 0 and `length`. With an `emissionStep` of 10, returns 0, 10, 20 and so
    // on, and starts again at 0 after `length`.
    const auto positionAlong = [&](double length) {
        if (!type.emissionStep) return randomBetween(0, length);
        const double offset = emission.nextOffset;
        emission.nextOffset += *type.emissionStep;
        if (emission.nextOffset > length) emission.nextOffset = 0;
        return offset;
    };
    Point startPosition = origin;
    switch (type.emissionShape) {
        case ParticleType::Shape::kPoint: break;
        case ParticleType::Shape::kLine:
            startPosition = origin + unitVector(emitterDirection - 90) * (radius - positionAlong(2 * radius));
            break;
        case ParticleType::Shape::kRing:
            startPosition = origin + unitVector(positionAlong(360)) * radius;
            break;
        case ParticleType::Shape::kDisc:
            startPosition = origin + unitVector(positionAlong(360)) * randomBetween(0, radius);
            break;
    }
    startPosition = startPosition + type.offset * xScale;

    double direction = emitterDirection;
    double startRotation = varied(type.rotationStart, type.rotationVariation);
    if (type.faceEmitter)
        startRotation = direction = angleOf(startPosition - origin) - (*type.faceEmitter ? 180 : 0);
    else if (type.useEmitterRotation)
        startRotation += emitterDirection;
    const Point unitDirection =
        unitVector(direction + type.directionStart + type.directionVariation * randomBetween(-0.5, 0.5));
    const auto speed = [&] { return varied(type.velocityStart, type.velocityVariation) / 1000; };

    ParticleBatch& batch = batchFor(index);
    if (batch.parent() != parent())
        startPosition = batch.parent()->contentToLocal(parent()->localToContent(startPosition));

    ParticleBatch::LiveParticle particle;
    particle.look = type.animation ? preparedType.looks.front() : randomElement(preparedType.looks);
    particle.position = particle.lastPosition = startPosition;
    particle.velocity = {unitDirection.x * speed(), unitDirection.y * speed()};
    particle.weight = varied(type.weight, type.weightVariation) * kGravity;
    particle.rotation = particle.nextDirection = particle.direction = startRotation;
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
        particle.body = std::make_unique<Physics::Body>(body, startPosition);
        particle.body->moveTo(startPosition, startRotation);
        particle.body->setVelocity(particle.velocity * 1000);
        particle.body->setAngularVelocity(type.rotationChange);
    }
    batch.add(std::move(particle), preparedType);
    if (type.sound) ZBAudio::playSound(*type.sound);
}

// Creates the batch if necessary. Types with particles in the same group share a batch.
ParticleBatch& ParticleEmitter::batchFor(size_t type) {
    const ParticleType& particleType = (*preparedTypes_)[type]->type;
    Group& group = particleType.drawParent ? *particleType.drawParent : *parent();
    for (const auto& batch : batches_)
        if (batch && batch->parent() == &group && batch->usesTypes(*preparedTypes_)) return *batch;
    std::erase_if(batches_, [](const auto& batch) { return !batch; });
    return *batches_.emplace_back(group.add<ParticleBatch>(*this, preparedTypes_));
}
