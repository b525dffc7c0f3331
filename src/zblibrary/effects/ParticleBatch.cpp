#include "zblibrary/effects/ParticleBatch.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <ranges>
#include <utility>

#include "platform/Painter.h"
#include "platform/Screen.h"
#include "platform/Text.h"
#include "zblibrary/core/Random.h"
#include "zblibrary/effects/Directions.h"
#include "zblibrary/effects/ParticleEmitter.h"
#include "zblibrary/effects/Particles.h"

namespace {

constexpr double kAttractMinDistance = 16;  // units; closer particles aren't attracted
constexpr double kMinVisible = 0.01;        // smallest alpha or scale that counts as visible
constexpr size_t kChunkSize = 64;           // number of particles that are updated together

using LiveParticle = ParticleBatch::LiveParticle;
using LocalField = ParticleBatch::LocalField;
using Step = ParticleBatch::Step;

void setDirection(LiveParticle& particle, double direction) {
    particle.velocity = unitVector(direction) * std::hypot(particle.velocity.x, particle.velocity.y);
}

// If `randomMotionInterval` has passed, chooses a random `nextDirection` around `from` and returns true.
bool chooseDirection(LiveParticle& particle, double from, double now) {
    const ParticleType& type = *particle.type;
    if (now - particle.lastTurnTime <= type.randomMotionInterval) return false;
    particle.lastTurnTime = now;
    particle.nextDirection = from + type.randomMotionAmount * randomBetween(-0.5, 0.5);
    return true;
}

void applyRandomMotion(LiveParticle& particle, double now) {
    if (particle.type->randomMotionMode == ParticleType::RandomMotion::kSudden) {
        if (chooseDirection(particle, particle.nextDirection, now))
            setDirection(particle, particle.nextDirection);
        return;
    }
    chooseDirection(particle, particle.direction, now);
    particle.direction += (particle.nextDirection - particle.direction) / 8;
    setDirection(particle, particle.direction);
}

void updateVelocity(LiveParticle& particle, const Step& step) {
    const ParticleType& type = *particle.type;
    particle.velocity = particle.velocity * (1 + type.velocityChange * step.seconds);
    if (type.randomMotionMode != ParticleType::RandomMotion::kNone) applyRandomMotion(particle, step.now);
}

void move(LiveParticle& particle, const Step& step) {
    particle.lastPosition = particle.position;
    particle.position = particle.position + particle.velocity * (step.ms * particle.emitterScale);
    if (particle.preparedType->hasVelocityChange) updateVelocity(particle, step);
    particle.velocity.y += particle.weight * step.ms;
}

void followBody(LiveParticle& particle, const Step& step) {
    particle.lastPosition = particle.position;
    particle.position = particle.body->position();
    particle.rotation = particle.body->rotation();
    particle.velocity = particle.body->velocity() * 0.001;
    if (particle.type->randomMotionMode == ParticleType::RandomMotion::kNone ||
        !chooseDirection(particle, particle.nextDirection, step.now))
        return;
    setDirection(particle, particle.nextDirection);
    particle.body->setVelocity(particle.velocity * 1000);
}

void updateScale(LiveParticle& particle, const Step& step) {
    const ParticleType& type = *particle.type;
    if (type.scaleOutSpeed == 0 || step.now < particle.scaleOutTime) {
        particle.ownScale += type.scaleInSpeed * step.seconds;
    } else {
        particle.ownScale += type.scaleOutSpeed * step.seconds;
        if (!type.scaleLoop) {
            if (particle.ownScale < kMinVisible) particle.deathTime = step.now;
        } else if (particle.ownScale < type.scaleStart) {
            particle.ownScale = type.scaleStart;
            particle.scaleOutTime = step.now + type.scaleOutDelay;
        }
    }
    if (type.scaleMax > 0) particle.ownScale = std::min(particle.ownScale, type.scaleMax);
    particle.scale = particle.emitterScale * particle.ownScale;
}

void updateRotation(LiveParticle& particle, const Step& step) {
    if (particle.type->autoOrientation)
        particle.rotation = angleOf(particle.lastPosition - particle.position) - 180;
    else
        particle.rotation += particle.type->rotationChange * step.seconds;
}

void updateAlpha(LiveParticle& particle, const Step& step) {
    const ParticleType& type = *particle.type;
    if (type.fadeOutSpeed == 0 || step.now < particle.fadeOutTime) {
        particle.ownAlpha += type.fadeInSpeed * step.seconds;
    } else {
        particle.ownAlpha += type.fadeOutSpeed * step.seconds;
        if (!type.fadeLoop) {
            if (particle.ownAlpha < kMinVisible) particle.deathTime = step.now;
        } else if (particle.ownAlpha < type.alphaStart) {
            particle.ownAlpha = type.alphaStart;
            particle.fadeOutTime = step.now + type.fadeOutDelay;
        }
    }
    particle.ownAlpha = std::max(std::min(particle.ownAlpha, particle.alphaMax), particle.alphaMin);
    const double visibleAlpha = particle.emitterAlpha * particle.ownAlpha;
    particle.alpha = visibleAlpha > kMinVisible ? std::min(visibleAlpha, 1.0) : 0;
}

void updateColor(LiveParticle& particle, const Step& step) {
    const auto adjust = [&](float& channel, float change) {
        channel = std::clamp(channel + change * static_cast<float>(step.seconds), 0.0f, 1.0f);
    };
    const Color& perSecond = *particle.type->colorChange;
    adjust(particle.color.r, perSecond.r);
    adjust(particle.color.g, perSecond.g);
    adjust(particle.color.b, perSecond.b);
}

void updateLook(LiveParticle& particle, const Step& step) {
    if (particle.type->colorChange) updateColor(particle, step);
    if (particle.type->animation)
        particle.look = particle.preparedType->lookAtAge(step.now - particle.birthTime);
}

// Lets a particle outside of `area` bounce or die. If it is outside on both axes, only `bounceX` counts.
void checkArea(LiveParticle& particle, const Rect& area, Point contentPosition, double now) {
    const ParticleType& type = *particle.type;
    const auto bounceOrKill = [&](bool bounces, double& velocity, double& position, double lastPosition) {
        if (bounces && !particle.body) {
            velocity *= -type.bounciness;
            position = lastPosition;
        } else if (type.killOutsideScreen) {
            particle.deathTime = now;
        }
    };
    if (contentPosition.x < area.x || contentPosition.x > area.right())
        bounceOrKill(type.bounceX, particle.velocity.x, particle.position.x, particle.lastPosition.x);
    else if (contentPosition.y < area.y || contentPosition.y > area.bottom())
        bounceOrKill(type.bounceY, particle.velocity.y, particle.position.y, particle.lastPosition.y);
}

// `toCenter` leads from the particle to the centre of the field; `distance` is its length.
void steer(LiveParticle& particle, const LocalField& localField, Point toCenter, double distance) {
    Point& velocity = particle.velocity;
    const double power = (localField.radius - distance) * localField.power;
    switch (localField.mode) {
        case ForceField::Mode::kAttract:
            if (distance > kAttractMinDistance) velocity = velocity + toCenter * power;
            break;
        case ForceField::Mode::kRepel: {
            if (distance == 0) break;  // at the centre, no direction leads away
            const Point away = toCenter * (-particle.type->bounciness / distance);
            velocity = {away.x * std::abs(velocity.x), away.y * std::abs(velocity.y)};
            break;
        }
        case ForceField::Mode::kKill: break;
        case ForceField::Mode::kPush: velocity = velocity + (localField.direction - velocity) * power; break;
        case ForceField::Mode::kRedirect:
            velocity = localField.direction * (localField.field->strength / 1000);
            break;
    }
}

void pushBody(LiveParticle& particle, const LocalField& localField, Point toCenter, double distance) {
    const double strength = localField.field->strength;
    const double power = (1 - distance / localField.radius) * strength;
    if (localField.mode == ForceField::Mode::kAttract && distance > kAttractMinDistance)
        particle.body->applyForce(toCenter * power);
    if (localField.mode == ForceField::Mode::kRepel) particle.body->applyForce(toCenter * -power);
    if (localField.mode == ForceField::Mode::kPush) particle.body->applyForce(localField.direction * power);
    if (localField.mode == ForceField::Mode::kRedirect)
        particle.body->setVelocity(localField.direction * strength);
}

// Calls `onEnter` or `onLeave` if the particle has entered or left the field, but not while the particle is
// also in another field with callbacks.
void updateTracking(LiveParticle& particle, ForceField& field, bool isInside) {
    const bool wasTracked = particle.field && particle.field->isEnabled;
    if (isInside) {
        particle.field = field;
        if (!wasTracked) field.onEnter(particle);
    } else if (particle.field.get() == &field) {
        particle.field = {};
        field.onLeave(particle);
    }
}

// Uses `&` instead of `&&` to avoid a branch, which is slow if the processor can't predict the result.
bool isInside(const LocalField& localField, const LiveParticle& particle) {
    const Point toCenter = localField.center - particle.position;
    const bool isNear =
        toCenter.x * toCenter.x + toCenter.y * toCenter.y <= localField.radius * localField.radius;
    return isNear & (localField.fxID == particle.fxID);
}

void applyToParticle(const LocalField& localField, LiveParticle& particle, const Step& step) {
    const Point toCenter = localField.center - particle.position;
    const double distance = std::sqrt(toCenter.x * toCenter.x + toCenter.y * toCenter.y);
    if (localField.mode == ForceField::Mode::kKill) particle.deathTime = step.now;
    if (particle.body) return pushBody(particle, localField, toCenter, distance);
    steer(particle, localField, toCenter, distance);
    particle.position = particle.lastPosition + particle.velocity * step.ms;
}

void applyField(const LocalField& localField, std::span<LiveParticle> chunk, const Step& step) {
    if (localField.hasListeners)
        for (LiveParticle& particle : chunk)
            if (!particle.isDead && localField.fxID == particle.fxID)
                updateTracking(particle, *localField.field, isInside(localField, particle));
    std::array<LiveParticle*, kChunkSize> affected;
    size_t count = 0;
    for (LiveParticle& particle : chunk) {
        affected[count] = &particle;
        count += isInside(localField, particle) ? 1 : 0;
    }
    for (LiveParticle* particle : std::span(affected).first(count))
        applyToParticle(localField, *particle, step);
}

}  // namespace

ParticleBatch::ParticleBatch(ParticleEmitter& emitter,
                             std::shared_ptr<const PreparedParticleTypes> preparedTypes)
    : emitter_(emitter), preparedTypes_(std::move(preparedTypes)) {
    Particles::include(*this);
}

ParticleBatch::~ParticleBatch() = default;

void ParticleBatch::add(LiveParticle particle, const PreparedParticleType& preparedType) {
    setPreparedType(particle, preparedType);
    particles_.push_back(std::move(particle));
}

void ParticleBatch::changeType(const PreparedParticleType& oldType, const PreparedParticleType& newType) {
    for (LiveParticle& particle : particles_)
        if (particle.preparedType == &oldType) setPreparedType(particle, newType);
}

void ParticleBatch::setPreparedType(LiveParticle& particle, const PreparedParticleType& preparedType) {
    particle.preparedType = &preparedType;
    particle.type = &preparedType.type;
    particle.fxID = preparedType.type.fxID;
    if (preparedType.type.onTouch && !onTouch)
        onTouch = [this](const Touch& touch) {
            const LiveParticle* touched = particleAt(contentToLocal(touch.position));
            return touched && touched->type->onTouch(*touched, touch);
        };
    if (preparedType.type.onHit && particle.body)
        particle.body->onContactBegin = [this, body = particle.body.get()](Physics::Body& other) {
            notifyHit(*body, other);
        };
}

void ParticleBatch::advance(double now, double ms) {
    const Step step{now, ms, ms / 1000};
    findFields();
    const Transform toContent = this->toContent();
    const Rect screen = Screen::geometry().visible;
    for (size_t start = 0; start < particles_.size(); start += kChunkSize)
        advance(std::span(particles_).subspan(start, std::min(kChunkSize, particles_.size() - start)), step,
                toContent, screen);
    if (std::exchange(hasDeadParticles_, false))
        std::erase_if(particles_, [](const LiveParticle& particle) { return particle.isDead; });
    if (particles_.empty() && !(emitter_ && emitter_->emitsInto(*this))) remove();
}

void ParticleBatch::advance(std::span<LiveParticle> chunk, const Step& step, const Transform& toContent,
                            const Rect& screen) {
    for (LiveParticle& particle : chunk) {
        if (particle.isDead) continue;
        if (particle.body) {
            followBody(particle, step);
        } else {
            move(particle, step);
            if (particle.preparedType->hasScaleChange) updateScale(particle, step);
            updateRotation(particle, step);
        }
        updateAlpha(particle, step);
    }
    for (const LocalField& localField : fields_) applyField(localField, chunk, step);

    for (LiveParticle& particle : chunk) {
        if (particle.isDead) continue;
        const ParticleType& type = *particle.type;
        if (particle.preparedType->hasLookChange) updateLook(particle, step);
        if (type.killOutsideScreen || type.bounceX || type.bounceY)
            checkArea(particle, type.drawArea ? *type.drawArea : screen, toContent(particle.position),
                      step.now);
        if (particle.deathTime > step.now) continue;
        notifyDeath(particle);
        particle.isDead = hasDeadParticles_ = true;
    }
}

void ParticleBatch::clear(const Particle* one) {
    for (LiveParticle& particle : particles_) {
        if (one && one != &particle) continue;
        particle.isDead = hasDeadParticles_ = true;
        particle.body.reset();
    }
}

size_t ParticleBatch::count() const {
    return static_cast<size_t>(std::ranges::count(particles_, false, &LiveParticle::isDead));
}

void ParticleBatch::collect(std::vector<const Particle*>& found) const {
    for (const LiveParticle& particle : particles_)
        if (!particle.isDead) found.push_back(&particle);
}

void ParticleBatch::findFields() {
    fields_.clear();
    if (Particles::fields().empty()) return;
    const Transform fromContent = toContent().inverse();
    for (const WeakRef<ForceField>& field : Particles::fields()) {
        if (!field || !field->isEnabled) continue;
        const Transform fieldToContainer = fromContent * field->toContent();
        const Point center = fieldToContainer({0, 0});
        const Point edge = fieldToContainer({0, -field->radius}) - center;
        const double radius = std::hypot(edge.x, edge.y);
        if (radius <= 0) continue;
        fields_.push_back({.field = field.get(),
                           .fxID = field->fxID,
                           .mode = field->mode,
                           .hasListeners = field->onEnter || field->onLeave,
                           .center = center,
                           .radius = radius,
                           .power = field->strength / 1500 / radius,
                           .direction = edge * (1 / radius)});
    }
}

void ParticleBatch::notifyDeath(const LiveParticle& particle) {
    if (emitter_) emitter_->onParticleKilled(particle);
}

void ParticleBatch::notifyHit(const Physics::Body& body, Physics::Body& other) {
    // The callback of an earlier hit may have removed this batch or the node of the other body.
    if (isRemoved() || other.isNodeRemoved()) return;
    LiveParticle& particle =
        *std::ranges::find(particles_, &body, [](const LiveParticle& one) { return one.body.get(); });
    particle.position = body.position();  // the body has moved since the last step
    particle.type->onHit(particle, other);
}

const LiveParticle* ParticleBatch::particleAt(Point local) const {
    for (const LiveParticle& particle : particles_ | std::views::reverse) {
        if (particle.isDead || !particle.type->onTouch) continue;
        const Transform toParent =
            Transform::placed(particle.position, particle.rotation, particle.scale, particle.scale);
        const Point localPoint = toParent.inverse()(local);
        if (particle.look->rect.contains(localPoint)) return &particle;
    }
    return nullptr;
}

// Includes only the particles that react to touches. Otherwise, moving particles would change the parent's
// bounding box in each frame. If the parent is an AnchoredGroup, this would move its whole content.
Rect ParticleBatch::box() const {
    Rect all;
    if (!onTouch) return all;
    for (const LiveParticle& particle : particles_)
        if (!particle.isDead && particle.type->onTouch)
            all = unite(
                all, Transform::placed(particle.position, particle.rotation, particle.scale, particle.scale)
                         .boundsOf(particle.look->rect));
    return all;
}

void ParticleBatch::draw(Painter& painter) const {
    for (const LiveParticle& particle : particles_) {
        if (particle.isDead || particle.alpha <= 0) continue;
        Color color = particle.color;
        color.a = static_cast<float>(particle.alpha);
        const PreparedParticleType::Look& look = *particle.look;
        if (look.texture) {
            painter.drawTexture(
                *look.texture, look.uv, look.rect,
                Transform::placed(particle.position, particle.rotation, particle.scale, particle.scale),
                color, particle.type->blendMode);
        } else {
            Text& text = *look.text;
            text.moveTo(particle.position);
            text.rotation = particle.rotation;
            text.scaleTo(particle.scale);
            text.tint = color;
            text.blend = particle.type->blendMode;
            painter.paint(text);
        }
    }
}
