#include "zblibrary/effects/ParticleEmitter.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>
#include <utility>

#include "platform/Clock.h"
#include "platform/Frame.h"
#include "platform/Painter.h"
#include "platform/Screen.h"
#include "zblibrary/effects/Chance.h"

namespace {

constexpr double kGravity = 980;  // units / s² for a weight of 1
constexpr double kFadedAway = 0.01;

// A direction as a vector: 0 points up, 90 to the right.
Point towards(double degrees) {
    const double angle = degrees * std::numbers::pi / 180;
    return {std::sin(angle), -std::cos(angle)};
}

double varied(double value, double variation) { return value + randomBetween(0, variation); }

}  // namespace

struct ParticleEmitter::Kind {
    explicit Kind(const Source& source)
        : type(source.type), emissionRate(source.emissionRate), sheet(Sheet::load(type.image)) {
        for (const std::string& name : type.frames) {
            const Sheet::Frame* frame = sheet->frame(name);
            if (!frame)
                throw std::invalid_argument(
                    fmt::format("ParticleEmitter: {} has no frame \"{}\"", type.image, name));
            looks.push_back({sheet->partOf(frame->packed), frame->place()});
        }
        if (looks.empty()) throw std::invalid_argument("ParticleEmitter: a type without frames");
    }

    struct Look {
        Rect part;  // of the texture
        Rect place;
    };
    ParticleType type;
    double emissionRate;
    std::shared_ptr<const Sheet> sheet;
    std::vector<Look> looks;
    double owed = 0;  // particles, with a fraction
};

struct ParticleEmitter::Particle {
    const Kind* kind;
    const Kind::Look* look;
    Point place;
    Point speed;    // units a second
    double weight;  // units / s²
    double rotation;
    double scale;
    double alpha, alphaMin, alphaMax;
    double birth;  // ms
};

ParticleEmitter::ParticleEmitter(const Params& params) : kinds_(params.types.begin(), params.types.end()) {
    moveTo(params.position);
}

ParticleEmitter::~ParticleEmitter() = default;

void ParticleEmitter::start() { run(Mode::kContinuous); }
void ParticleEmitter::stop() { mode_ = Mode::kIdle; }
void ParticleEmitter::burst() { run(Mode::kBurst); }

size_t ParticleEmitter::countParticles() const { return particles_.size(); }

void ParticleEmitter::run(Mode mode) {
    mode_ = mode;
    for (Kind& kind : kinds_) kind.owed = 0;
    if (frames_) return;
    lastTime_ = Clock::now();
    frames_ = Frame::onEach([this] { advance(); });
}

void ParticleEmitter::advance() {
    const double now = Clock::now();
    const double seconds = (now - std::exchange(lastTime_, now)) / 1000;
    const bool isBurst = mode_ == Mode::kBurst;
    if (isBurst || mode_ == Mode::kContinuous)
        for (Kind& kind : kinds_)
            for (kind.owed += kind.emissionRate * (isBurst ? 1 : seconds); kind.owed >= 1; --kind.owed)
                emit(kind, now);

    const Transform toContent = this->toContent();
    const Rect& screen = Screen::geometry().visible;
    std::erase_if(particles_, [&](Particle& particle) {
        return !move(particle, now, seconds) || !screen.contains(toContent(particle.place));
    });
    if (isBurst) mode_ = Mode::kSpent;
    if (mode_ == Mode::kContinuous || !particles_.empty()) return;
    frames_.end();
    if (mode_ == Mode::kSpent) remove();
}

void ParticleEmitter::emit(const Kind& kind, double now) {
    const ParticleType& type = kind.type;
    const double direction = type.directionStart + type.directionVariation * randomBetween(-0.5, 0.5);
    const auto speed = [&] { return varied(type.velocityStart, type.velocityVariation); };
    particles_.push_back(
        {.kind = &kind,
         .look = &oneOf(kind.looks),
         .place = type.offset + towards(randomBetween(0, 360)) * randomBetween(0, type.emissionRadius),
         .speed = {towards(direction).x * speed(), towards(direction).y * speed()},
         .weight = varied(type.weight, type.weightVariation) * kGravity,
         .rotation = randomBetween(0, type.rotationVariation),
         .scale = varied(type.scaleStart, type.scaleVariation),
         .alpha = varied(type.alphaStart, type.alphaVariation),
         .alphaMin = varied(type.alphaMin, type.alphaMinVariation),
         .alphaMax = varied(type.alphaMax, type.alphaMaxVariation),
         .birth = now});
}

// Answers whether it lives on.
bool ParticleEmitter::move(Particle& particle, double now, double seconds) {
    const ParticleType& type = particle.kind->type;
    const double age = now - particle.birth;
    particle.place = particle.place + particle.speed * seconds;
    particle.speed.y += particle.weight * seconds;
    particle.rotation += type.rotationChange * seconds;
    const bool fadesOut = type.fadeOutSpeed != 0 && age >= type.fadeOutDelay;
    particle.alpha += (fadesOut ? type.fadeOutSpeed : type.fadeInSpeed) * seconds;
    if (fadesOut && particle.alpha < kFadedAway) return false;
    particle.alpha = std::max(std::min(particle.alpha, particle.alphaMax), particle.alphaMin);
    return age < type.lifeTime;
}

void ParticleEmitter::draw(Painter& painter) const {
    for (const Particle& particle : particles_) {
        const auto& [part, place] = *particle.look;
        const auto strength = static_cast<float>(std::min(particle.alpha, 1.0));
        painter.picture(particle.kind->sheet->texture(), part, place,
                        Transform::placed(particle.place, particle.rotation, particle.scale, particle.scale),
                        {1, 1, 1, strength});
    }
}
