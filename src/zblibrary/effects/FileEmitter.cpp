#include "zblibrary/effects/FileEmitter.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>
#include <utility>

#include "platform/Checked.h"
#include "platform/Clock.h"
#include "platform/Frame.h"
#include "platform/Json.h"
#include "platform/Painter.h"
#include "zblibrary/core/Random.h"

namespace {

constexpr int kAdditiveBlendFactor = 1;  // value of `blendFuncDestination` in files with additive blending

EmitterSettings::Spread spreadFrom(const Json& json, const std::string& name) {
    return {json.at(name), json.value(name + "Variance", 0.0)};
}

EmitterSettings::Tint tintFrom(const Json& json, const std::string& name) {
    const auto channel = [&](const char* color) {
        return EmitterSettings::Spread{json.at(name + color), json.value(name + "Variance" + color, 0.0)};
    };
    return {channel("Red"), channel("Green"), channel("Blue"), channel("Alpha")};
}

Color sampleColor(const EmitterSettings::Tint& tint) {
    const auto channel = [](const EmitterSettings::Spread& spread) {
        return static_cast<float>(std::clamp(spread.sample(), 0.0, 1.0));
    };
    return {channel(tint.red), channel(tint.green), channel(tint.blue), channel(tint.alpha)};
}

std::string textureOf(const FileEmitter::Params& params, const EmitterSettings& settings) {
    const std::string& name = params.textureFileName.empty() ? settings.texture : params.textureFileName;
    if (name.empty()) throw std::runtime_error(params.filePath + ": no textureFileName");
    return params.assetsPath + name;
}

}  // namespace

double EmitterSettings::Spread::sample() const { return value + variance * randomBetween(-1, 1); }

EmitterSettings EmitterSettings::load(const std::string& path, Files::Folder folder) {
    std::string whyNot;
    const auto text = Files::read(path, folder, &whyNot);
    if (!text) throw std::runtime_error(whyNot);
    try {
        const Json json = Json::parse(*text);
        EmitterSettings settings{
            .texture = json.value("textureFileName", ""),
            .duration = json.at("duration"),
            .maxParticles = json.at("maxParticles"),
            .isWorldSpace = json.value("absolutePosition", false),
            .lifespan = spreadFrom(json, "particleLifespan"),
            .x = {0, json.value("sourcePositionVariancex", 0.0)},
            .y = {0, json.value("sourcePositionVariancey", 0.0)},
            .angle = spreadFrom(json, "angle"),
            .speed = spreadFrom(json, "speed"),
            .gravityX = json.value("gravityx", 0.0),
            .gravityY = json.value("gravityy", 0.0),
            .startSize = spreadFrom(json, "startParticleSize"),
            .finishSize = spreadFrom(json, "finishParticleSize"),
            .startRotation = spreadFrom(json, "rotationStart"),
            .finishRotation = spreadFrom(json, "rotationEnd"),
            .startColor = tintFrom(json, "startColor"),
            .finishColor = tintFrom(json, "finishColor"),
            .isAdditive = json.value("blendFuncDestination", 0) == kAdditiveBlendFactor,
        };
        if (!(settings.lifespan.value > 0)) throw std::runtime_error("particleLifespan must be more than 0");
        checked(settings.maxParticles, "maxParticles", 0, 10'000);
        return settings;
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{}: {}", path, error.what()));
    }
}

struct FileEmitter::Particle {
    Point position;
    Point velocity;  // units per second
    double startSize, finishSize;
    double startRotation, finishRotation;
    Color startColor, finishColor;
    double lifespan;  // seconds
    double age = 0;
};

FileEmitter::FileEmitter(const Params& params)
    : settings_(EmitterSettings::load(params.filePath, params.baseDir)),
      texture_(Texture::load(textureOf(params, settings_))) {
    if (settings_.isAdditive) blend = Blend::kAdditive;
}

FileEmitter::~FileEmitter() = default;

void FileEmitter::start() {
    resume();
    if (std::exchange(isEmitting_, true)) return;
    timer_.cancel();
    if (settings_.duration >= 0)
        timer_ = ServiceTimer({.duration = settings_.duration * 1000, .onTick = [this] { stopEmission(); }});
    lastPosition_ = position();
    pendingParticles_ = 0;
    if (frameSubscription_) return;
    lastTime_ = Clock::frameTimestamp();
    frameSubscription_ = Frame::onEach([this] { advance(); });
}

void FileEmitter::stop() {
    isPaused_ = false;
    timer_.cancel();
    if (isEmitting_) stopEmission();
}

void FileEmitter::pause() {
    isPaused_ = true;
    timer_.pause();
}

void FileEmitter::resume() {
    isPaused_ = false;
    timer_.resume();
}

void FileEmitter::stopEmission() {
    isEmitting_ = false;
    timer_ = ServiceTimer({.duration = (settings_.lifespan.value + settings_.lifespan.variance) * 1000,
                           .onTick = [this] { notifyEnded(); }});
    onStopped();
}

void FileEmitter::notifyEnded() {
    onEnded();
    for (const Completion& completion : std::exchange(completions_, {})) {
        completion.callback();
        if (!completion.keepAlive) remove();
    }
}

void FileEmitter::addOnComplete(Callback<void()> callback, bool keepAlive) {
    completions_.push_back({std::move(callback), keepAlive});
}

void FileEmitter::onRemove() {
    isEmitting_ = false;
    timer_.cancel();
    completions_.clear();
}

void FileEmitter::advance() {
    const double now = Clock::frameTimestamp();
    const double seconds = (now - std::exchange(lastTime_, now)) / 1000;
    if (isPaused_) return;
    for (Particle& particle : particles_) {
        particle.age += seconds;
        particle.velocity = particle.velocity + Point{settings_.gravityX, -settings_.gravityY} * seconds;
        particle.position = particle.position + particle.velocity * seconds;
    }
    std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.lifespan; });

    const Point lastPosition = std::exchange(lastPosition_, position());
    if (isEmitting_) {
        const double newParticles = settings_.maxParticles / settings_.lifespan.value * seconds;
        // The limit avoids a very long loop after a long frame or with a tiny lifespan.
        for (pendingParticles_ = std::min<double>(pendingParticles_ + newParticles, settings_.maxParticles);
             pendingParticles_ >= 1; --pendingParticles_)
            emit(lastPosition);
    } else if (particles_.empty()) {
        frameSubscription_.cancel();
    }
}

// With `isWorldSpace`, each particle starts at a random point between the emitter's position in the last
// frame and the current one. This avoids gaps in the trail of a fast emitter.
void FileEmitter::emit(Point lastPosition) {
    if (particles_.size() >= static_cast<size_t>(settings_.maxParticles)) return;
    const Point localPosition{settings_.x.sample(), -settings_.y.sample()};
    const double angle = settings_.angle.sample() * std::numbers::pi / 180;
    const Point trailOffset = (lastPosition - position()) * randomBetween(0, 1);
    particles_.push_back(
        {.position = settings_.isWorldSpace ? toParent()(localPosition) + trailOffset : localPosition,
         .velocity = Point{std::cos(angle), -std::sin(angle)} * settings_.speed.sample(),
         .startSize = settings_.startSize.sample(),
         .finishSize = settings_.finishSize.sample(),
         .startRotation = -settings_.startRotation.sample(),
         .finishRotation = -settings_.finishRotation.sample(),
         .startColor = sampleColor(settings_.startColor),
         .finishColor = sampleColor(settings_.finishColor),
         .lifespan = settings_.lifespan.sample()});
}

void FileEmitter::draw(Painter& painter) const {
    const Transform toNode = settings_.isWorldSpace ? toParent().inverse() : Transform{};
    for (const Particle& particle : particles_) {
        const double progress = particle.age / particle.lifespan;
        const double size = std::max(0.0, std::lerp(particle.startSize, particle.finishSize, progress));
        const double angle = std::lerp(particle.startRotation, particle.finishRotation, progress);
        painter.drawTexture(*texture_, {0, 0, 1, 1}, {-size / 2, -size / 2, size, size},
                            toNode * Transform::placed(particle.position, angle, 1, 1),
                            mix(particle.startColor, particle.finishColor, progress));
    }
}
