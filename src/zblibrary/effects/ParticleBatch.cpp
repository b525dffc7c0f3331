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

constexpr double kCalm = 16;    // units around the middle of a field that attracts
constexpr double kGone = 0.01;  // the alpha or scale below which nobody sees it
constexpr size_t kAtOnce = 64;  // particles that take each part of a step together

using Flying = ParticleBatch::LiveParticle;
using Near = ParticleBatch::LocalField;
using Step = ParticleBatch::Step;

void turnTo(Flying& particle, double direction) {
    particle.velocity = unitVector(direction) * std::hypot(particle.velocity.x, particle.velocity.y);
}

// Draws a new direction around `from`, when it is time for one. Answers whether it was.
bool drawDirection(Flying& particle, double from, double now) {
    const ParticleType& type = *particle.type;
    if (now - particle.lastTurnTime <= type.randomMotionInterval) return false;
    particle.lastTurnTime = now;
    particle.nextDirection = from + type.randomMotionAmount * randomBetween(-0.5, 0.5);
    return true;
}

void moveAtRandom(Flying& particle, double now) {
    if (particle.type->randomMotionMode == ParticleType::RandomMotion::kSudden) {
        if (drawDirection(particle, particle.nextDirection, now)) turnTo(particle, particle.nextDirection);
        return;
    }
    drawDirection(particle, particle.direction, now);
    particle.direction += (particle.nextDirection - particle.direction) / 8;
    turnTo(particle, particle.direction);
}

void changeCourse(Flying& particle, const Step& step) {
    const ParticleType& type = *particle.type;
    particle.velocity = particle.velocity * (1 + type.velocityChange * step.seconds);
    if (type.randomMotionMode != ParticleType::RandomMotion::kNone) moveAtRandom(particle, step.now);
}

void move(Flying& particle, const Step& step) {
    particle.lastPosition = particle.position;
    particle.position = particle.position + particle.velocity * (step.ms * particle.emitterScale);
    if (particle.preparedType->changesCourse) changeCourse(particle, step);
    particle.velocity.y += particle.weight * step.ms;
}

// Its speed turns now and then; all else is done by the laws of bodies.
void follow(Flying& particle, const Step& step) {
    particle.lastPosition = particle.position;
    particle.position = particle.body->position();
    particle.rotation = particle.body->rotation();
    particle.velocity = particle.body->velocity() * 0.001;
    if (particle.type->randomMotionMode == ParticleType::RandomMotion::kNone ||
        !drawDirection(particle, particle.nextDirection, step.now))
        return;
    turnTo(particle, particle.nextDirection);
    particle.body->setVelocity(particle.velocity * 1000);
}

void grow(Flying& particle, const Step& step) {
    const ParticleType& type = *particle.type;
    if (type.scaleOutSpeed == 0 || step.now < particle.scaleOutTime) {
        particle.ownScale += type.scaleInSpeed * step.seconds;
    } else {
        particle.ownScale += type.scaleOutSpeed * step.seconds;
        if (!type.scaleLoop) {
            if (particle.ownScale < kGone) particle.deathTime = step.now;
        } else if (particle.ownScale < type.scaleStart) {
            particle.ownScale = type.scaleStart;
            particle.scaleOutTime = step.now + type.scaleOutDelay;
        }
    }
    if (type.scaleMax > 0) particle.ownScale = std::min(particle.ownScale, type.scaleMax);
    particle.scale = particle.emitterScale * particle.ownScale;
}

void turn(Flying& particle, const Step& step) {
    if (particle.type->autoOrientation)
        particle.rotation = angleOf(particle.lastPosition - particle.position) - 180;
    else
        particle.rotation += particle.type->rotationChange * step.seconds;
}

void fade(Flying& particle, const Step& step) {
    const ParticleType& type = *particle.type;
    if (type.fadeOutSpeed == 0 || step.now < particle.fadeOutTime) {
        particle.ownAlpha += type.fadeInSpeed * step.seconds;
    } else {
        particle.ownAlpha += type.fadeOutSpeed * step.seconds;
        if (!type.fadeLoop) {
            if (particle.ownAlpha < kGone) particle.deathTime = step.now;
        } else if (particle.ownAlpha < type.alphaStart) {
            particle.ownAlpha = type.alphaStart;
            particle.fadeOutTime = step.now + type.fadeOutDelay;
        }
    }
    particle.ownAlpha = std::max(std::min(particle.ownAlpha, particle.alphaMax), particle.alphaMin);
    const double seen = particle.emitterAlpha * particle.ownAlpha;
    particle.alpha = seen > kGone ? std::min(seen, 1.0) : 0;
}

void tintOn(Flying& particle, const Step& step) {
    const auto change = [&](float& part, float perSecond) {
        part = std::clamp(part + perSecond * static_cast<float>(step.seconds), 0.0f, 1.0f);
    };
    const Color& by = *particle.type->colorChange;
    change(particle.color.r, by.r);
    change(particle.color.g, by.g);
    change(particle.color.b, by.b);
}

void changeLook(Flying& particle, const Step& step) {
    if (particle.type->colorChange) tintOn(particle, step);
    if (particle.type->animation)
        particle.look = particle.preparedType->lookAfter(step.now - particle.birthTime);
}

// Outside on both axes, only the horizontal one counts.
void keepInside(Flying& particle, const Rect& area, Point inContent, double now) {
    const ParticleType& type = *particle.type;
    const auto leave = [&](bool bounces, double& speed, double& place, double last) {
        if (bounces && !particle.body) {
            speed *= -type.bounciness;
            place = last;
        } else if (type.killOutsideScreen) {
            particle.deathTime = now;
        }
    };
    if (inContent.x < area.x || inContent.x > area.right())
        leave(type.bounceX, particle.velocity.x, particle.position.x, particle.lastPosition.x);
    else if (inContent.y < area.y || inContent.y > area.bottom())
        leave(type.bounceY, particle.velocity.y, particle.position.y, particle.lastPosition.y);
}

// `way` leads to the middle of the field, `distance` long.
void steer(Flying& particle, const Near& near, Point way, double distance) {
    Point& speed = particle.velocity;
    const double power = (near.radius - distance) * near.power;
    switch (near.mode) {
        case ForceField::Mode::kAttract:
            if (distance > kCalm) speed = speed + way * power;
            break;
        case ForceField::Mode::kRepel: {
            if (distance == 0) break;  // nowhere is away
            const Point away = way * (-particle.type->bounciness / distance);
            speed = {away.x * std::abs(speed.x), away.y * std::abs(speed.y)};
            break;
        }
        case ForceField::Mode::kKill: break;
        case ForceField::Mode::kPush: speed = speed + (near.direction - speed) * power; break;
        case ForceField::Mode::kRedirect: speed = near.direction * (near.field->strength / 1000); break;
    }
}

void pushBody(Flying& particle, const Near& near, Point way, double distance) {
    const double strength = near.field->strength;
    const double power = (1 - distance / near.radius) * strength;
    if (near.mode == ForceField::Mode::kAttract && distance > kCalm) particle.body->applyForce(way * power);
    if (near.mode == ForceField::Mode::kRepel) particle.body->applyForce(way * -power);
    if (near.mode == ForceField::Mode::kPush) particle.body->applyForce(near.direction * power);
    if (near.mode == ForceField::Mode::kRedirect) particle.body->setVelocity(near.direction * strength);
}

// It is in the hands of one field at a time.
void track(Flying& particle, ForceField& field, bool isInside) {
    const bool wasTracked = particle.field && particle.field->isEnabled;
    if (isInside) {
        particle.field = field;
        if (!wasTracked) field.onEnter(particle);
    } else if (particle.field.get() == &field) {
        particle.field = {};
        field.onLeave(particle);
    }
}

// Without a branch, because the processor can't foretell which particles are inside.
bool isInside(const Near& near, const Flying& particle) {
    const Point way = near.center - particle.position;
    const bool isNear = way.x * way.x + way.y * way.y <= near.radius * near.radius;
    return isNear & (near.fxID == particle.fxID);
}

void act(const Near& near, Flying& particle, const Step& step) {
    const Point way = near.center - particle.position;
    const double distance = std::sqrt(way.x * way.x + way.y * way.y);
    if (near.mode == ForceField::Mode::kKill) particle.deathTime = step.now;
    if (particle.body) return pushBody(particle, near, way, distance);
    steer(particle, near, way, distance);
    particle.position = particle.lastPosition + particle.velocity * step.ms;
}

void meet(const Near& near, std::span<Flying> some, const Step& step) {
    if (near.hasListeners)
        for (Flying& particle : some)
            if (!particle.isGone && near.fxID == particle.fxID)
                track(particle, *near.field, isInside(near, particle));
    std::array<Flying*, kAtOnce> inside;
    size_t count = 0;
    for (Flying& particle : some) {
        inside[count] = &particle;
        count += isInside(near, particle) ? 1 : 0;
    }
    for (Flying* particle : std::span(inside).first(count)) act(near, *particle, step);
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

void ParticleBatch::change(const PreparedParticleType& before, const PreparedParticleType& now) {
    for (LiveParticle& particle : particles_)
        if (particle.preparedType == &before) setPreparedType(particle, now);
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
    for (size_t start = 0; start < particles_.size(); start += kAtOnce)
        advance(std::span(particles_).subspan(start, std::min(kAtOnce, particles_.size() - start)), step,
                toContent, screen);
    if (std::exchange(someAreGone_, false))
        std::erase_if(particles_, [](const LiveParticle& particle) { return particle.isGone; });
    if (particles_.empty() && !(emitter_ && emitter_->emitsInto(*this))) remove();
}

void ParticleBatch::advance(std::span<LiveParticle> some, const Step& step, const Transform& toContent,
                            const Rect& screen) {
    for (LiveParticle& particle : some) {
        if (particle.isGone) continue;
        if (particle.body) {
            follow(particle, step);
        } else {
            move(particle, step);
            if (particle.preparedType->changesScale) grow(particle, step);
            turn(particle, step);
        }
        fade(particle, step);
    }
    for (const LocalField& near : fields_) meet(near, some, step);

    for (LiveParticle& particle : some) {
        if (particle.isGone) continue;
        const ParticleType& type = *particle.type;
        if (particle.preparedType->changesLook) changeLook(particle, step);
        if (type.killOutsideScreen || type.bounceX || type.bounceY)
            keepInside(particle, type.drawArea ? *type.drawArea : screen, toContent(particle.position),
                       step.now);
        if (particle.deathTime > step.now) continue;
        notifyDeath(particle);
        particle.isGone = someAreGone_ = true;
    }
}

void ParticleBatch::clear(const Particle* one) {
    for (LiveParticle& particle : particles_) {
        if (one && one != &particle) continue;
        particle.isGone = someAreGone_ = true;
        particle.body.reset();
    }
}

size_t ParticleBatch::count() const {
    return static_cast<size_t>(std::ranges::count(particles_, false, &LiveParticle::isGone));
}

void ParticleBatch::collect(std::vector<const Particle*>& found) const {
    for (const LiveParticle& particle : particles_)
        if (!particle.isGone) found.push_back(&particle);
}

void ParticleBatch::findFields() {
    fields_.clear();
    if (Particles::fields().empty()) return;
    const Transform fromContent = toContent().inverse();
    for (const WeakRef<ForceField>& field : Particles::fields()) {
        if (!field || !field->isEnabled) continue;
        const Transform here = fromContent * field->toContent();
        const Point center = here({0, 0});
        const Point edge = here({0, -field->radius}) - center;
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
    if (isRemoved() || other.isNodeRemoved()) return;  // the hit before may have removed it
    LiveParticle& particle =
        *std::ranges::find(particles_, &body, [](const LiveParticle& one) { return one.body.get(); });
    particle.position = body.position();  // the bodies have moved since the last step
    particle.type->onHit(particle, other);
}

const Flying* ParticleBatch::particleAt(Point local) const {
    for (const LiveParticle& particle : particles_ | std::views::reverse) {
        if (particle.isGone || !particle.type->onTouch) continue;
        const Transform placed =
            Transform::placed(particle.position, particle.rotation, particle.scale, particle.scale);
        const Point inside = placed.inverse()(local);
        if (particle.look->rect.contains(inside)) return &particle;
    }
    return nullptr;
}

// Only what can be touched takes room: the others must not move a group that is placed by its middle.
Rect ParticleBatch::box() const {
    Rect all;
    if (!onTouch) return all;
    for (const LiveParticle& particle : particles_)
        if (!particle.isGone && particle.type->onTouch)
            all = unite(
                all, Transform::placed(particle.position, particle.rotation, particle.scale, particle.scale)
                         .boundsOf(particle.look->rect));
    return all;
}

void ParticleBatch::draw(Painter& painter) const {
    for (const LiveParticle& particle : particles_) {
        if (particle.isGone || particle.alpha <= 0) continue;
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
