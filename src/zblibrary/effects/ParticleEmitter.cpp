#include "zblibrary/effects/ParticleEmitter.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Checked.h"
#include "platform/Errors.h"
#include "platform/Shape.h"
#include "zblibrary/effects/Chance.h"
#include "zblibrary/effects/Directions.h"
#include "zblibrary/effects/Particles.h"

namespace {

constexpr double kMostInFrame = 10'000;   // particles of a type
constexpr double kGravity = 0.98 / 1000;  // units / ms² for a weight of 1

double varied(double value, double variation) { return value + randomBetween(0, variation); }

std::shared_ptr<const ParticleKinds> kindsFrom(const std::vector<ParticleEmitter::Source>& sources) {
    auto kinds = std::make_shared<ParticleKinds>();
    for (const auto& source : sources) kinds->push_back(std::make_unique<ParticleKind>(source.type));
    return kinds;
}

}  // namespace

ParticleEmitter::ParticleEmitter(const Params& params) : params_(params), kinds_(kindsFrom(params.types)) {
    moveTo(params.position);
    for (const Source& source : params.types)
        emissions_.push_back(
            {.rate = source.emissionRate, .duration = source.duration, .delay = source.delay});
    Particles::include(*this);
    corners_.emplace_back();
    for (const Outline::Part& part : params.outline.parts)
        corners_.push_back(corners_.back() + towards(part.angle + 90) * part.length);
    if (!params.isShown) return;
    add<Line>({.points = {{-8, 0}, {8, 0}, {0, -24}}, .width = 3, .closed = true});
    if (corners_.size() > 1) add<Line>({.points = corners_}).tint = {1, 1, 0};
}

ParticleEmitter::~ParticleEmitter() = default;

void ParticleEmitter::start() { begin(false); }
void ParticleEmitter::burst() { begin(true); }

void ParticleEmitter::begin(bool isBurst) {
    if (Particles::isFrozen())
        return Errors::warn(
            "!!! Particles.StartEmitter(): CANNOT START EMITTER WHILE SYSTEM IS FROZEN. RESUME FIRST!");
    isActive_ = true;
    isBurst_ = isBurst;
    startTime_ = Particles::now();
    isNoiseDue_ = params_.noise.sound != nullptr;
    for (size_t i = 0; i < emissions_.size(); ++i) {
        Emission& emission = emissions_[i];
        emission.startTime = startTime_ + emission.delay;
        emission.owed = 0;
        emission.isActive = true;
        if (parent()) flightOf(i);
    }
    Particles::run();
}

void ParticleEmitter::stop() {
    if (std::exchange(isNoisy_, false)) ZBAudio::stopSound(*params_.noise.sound);
    for (Emission& emission : emissions_) emission.isActive = false;
    isActive_ = false;
}

void ParticleEmitter::forgetAll() {
    stop();
    Group::forgetAll();
}

void ParticleEmitter::setEmissionRate(size_t type, double perSecond) {
    checkedAt(emissions_, static_cast<int>(type), 0, "ParticleEmitter: type").rate = perSecond;
}

size_t ParticleEmitter::countParticles() const {
    size_t sum = 0;
    for (size_t i = 0; i < emissions_.size(); ++i)
        if (const ParticleFlight* flight = emissions_[i].flight.get())
            sum += flight->count((*kinds_)[i].get());
    return sum;
}

void ParticleEmitter::clearParticles() {
    for (const Emission& emission : emissions_)
        if (emission.flight) emission.flight->clear();
}

void ParticleEmitter::advance(double now, double step) {
    if (!isActive_ || !parent()) return;
    followTarget();
    makeNoise(now);
    for (size_t i = 0; i < emissions_.size(); ++i) {
        Emission& emission = emissions_[i];
        if (!emission.isActive || emission.startTime >= now) continue;
        emission.owed = isBurst_ ? emission.rate : emission.owed + emission.rate / 1000 * step;
        emission.owed = std::min(emission.owed, kMostInFrame);
        for (; emission.owed >= 1; --emission.owed) emit(i, now);
        if (isBurst_ || emission.startTime + emission.duration < now) emission.isActive = false;
    }
    if (std::ranges::any_of(emissions_, &Emission::isActive)) return;
    if (params_.loop) return begin(isBurst_);
    stop();
    if (params_.autoDestroy) remove();
}

void ParticleEmitter::followTarget() {
    const Node* target = follow_.target.get();
    if (!target || !target->parent()) return;
    moveTo(parent()->contentToLocal(target->parent()->localToContent(target->position() + follow_.offset)));
    if (follow_.followRotation) rotation = target->rotation + follow_.rotationOffset;
}

// The noise of the start before ends first: one that lasts would be heard twice.
void ParticleEmitter::makeNoise(double now) {
    const Noise& noise = params_.noise;
    if (!isNoiseDue_ || now - startTime_ <= noise.delay) return;
    isNoiseDue_ = ZBAudio::playSingleSound(*noise.sound) == 0;
    isNoisy_ = noise.stopsWithEmitter;
}

ParticleEmitter::Birthplace ParticleEmitter::birthplace() const {
    const Outline& outline = params_.outline;
    if (outline.parts.empty()) return {position(), rotation};
    const auto chosen = std::uniform_int_distribution<size_t>(0, outline.parts.size() - 1)(chance());
    const Outline::Part& part = outline.parts[chosen];
    Point place = corners_[chosen];
    if (!outline.cornersOnly) place = place + towards(part.angle + 90) * randomBetween(0, part.length);
    return {toParent()(place), outline.useEmitterRotation ? rotation : rotation + part.angle};
}

void ParticleEmitter::emit(size_t number, double now) {
    const ParticleKind& kind = *(*kinds_)[number];
    const ParticleType& type = kind.type;
    Emission& emission = emissions_[number];
    const auto [middle, ahead] = birthplace();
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
            place = middle + towards(ahead - 90) * (radius - along(2 * radius));
            break;
        case ParticleType::Shape::kRing: place = middle + towards(along(360)) * radius; break;
        case ParticleType::Shape::kDisc:
            place = middle + towards(along(360)) * randomBetween(0, radius);
            break;
    }
    place = place + type.offset * xScale;

    double direction = ahead;
    double turned = varied(type.rotationStart, type.rotationVariation);
    if (type.faceEmitter)
        turned = direction = directionOf(place - middle) - (*type.faceEmitter ? 180 : 0);
    else if (type.useEmitterRotation)
        turned += ahead;
    const Point way =
        towards(direction + type.directionStart + type.directionVariation * randomBetween(-0.5, 0.5));
    const auto speed = [&] { return varied(type.velocityStart, type.velocityVariation) / 1000; };

    ParticleFlight& flight = flightOf(number);
    if (flight.parent() != parent()) place = flight.parent()->contentToLocal(parent()->localToContent(place));

    ParticleFlight::Flying particle;
    particle.type = &type;
    particle.kind = &kind;
    particle.fxID = type.fxID;
    if (!kind.text) particle.look = type.animation ? &kind.looks.front() : &oneOf(kind.looks);
    particle.place = particle.last = place;
    particle.speed = {way.x * speed(), way.y * speed()};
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
    particle.birth = now;
    particle.death = now + type.lifeTime;
    particle.scaleOutTime = now + type.scaleOutDelay;
    particle.fadeOutTime = now + type.fadeOutDelay;
    if (type.physics) {
        particle.scale = 1;
        Physics::Body::Params body = *type.physics;
        if (body.parts.empty()) body.parts = {{PhysicsPart::rectangle(kind.boxOf(particle.look))}};
        particle.body = std::make_unique<Physics::Body>(body, place);
        particle.body->moveTo(place, turned);
        particle.body->setVelocity(particle.speed * 1000);
        particle.body->setSpin(type.rotationChange);
    }
    flight.add(std::move(particle));
    if (type.sound) ZBAudio::playSound(*type.sound);
}

// Types that fly in the same group share one.
ParticleFlight& ParticleEmitter::flightOf(size_t type) {
    const ParticleType& wanted = (*kinds_)[type]->type;
    Group& group = wanted.drawParent ? *wanted.drawParent : *parent();
    const auto fits = [&](const Emission& emission) {
        const ParticleFlight* flight = emission.flight.get();
        return flight && flight->parent() == &group;
    };
    Ref<ParticleFlight>& flight = emissions_[type].flight;
    if (fits(emissions_[type])) return *flight;
    const auto other = std::ranges::find_if(emissions_, fits);
    flight = other != emissions_.end() ? other->flight : group.add<ParticleFlight>(*this, kinds_);
    return *flight;
}
