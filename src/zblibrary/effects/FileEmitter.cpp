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
#include "zblibrary/core/Chance.h"

namespace {

constexpr int kOne = 1;  // the number by which the file names a blending that adds

EmitterFile::Spread spreadFrom(const Json& json, const std::string& name) {
    return {json.at(name), json.value(name + "Variance", 0.0)};
}

EmitterFile::Tint tintFrom(const Json& json, const std::string& name) {
    const auto part = [&](const char* color) {
        return EmitterFile::Spread{json.at(name + color), json.value(name + "Variance" + color, 0.0)};
    };
    return {part("Red"), part("Green"), part("Blue"), part("Alpha")};
}

Color drawFrom(const EmitterFile::Tint& tint) {
    const auto part = [](const EmitterFile::Spread& spread) {
        return static_cast<float>(std::clamp(spread.draw(), 0.0, 1.0));
    };
    return {part(tint.red), part(tint.green), part(tint.blue), part(tint.alpha)};
}

std::string textureOf(const FileEmitter::Params& params, const EmitterFile& file) {
    const std::string& name = params.textureFileName.empty() ? file.texture : params.textureFileName;
    if (name.empty()) throw std::runtime_error(params.filePath + ": no textureFileName");
    return params.assetsPath + name;
}

}  // namespace

double EmitterFile::Spread::draw() const { return value + variance * randomBetween(-1, 1); }

EmitterFile EmitterFile::load(const std::string& path, Files::Folder folder) {
    std::string whyNot;
    const auto text = Files::read(path, folder, &whyNot);
    if (!text) throw std::runtime_error(whyNot);
    try {
        const Json json = Json::parse(*text);
        EmitterFile file{
            .texture = json.value("textureFileName", ""),
            .duration = json.at("duration"),
            .maxParticles = json.at("maxParticles"),
            .staysBehind = json.value("absolutePosition", false),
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
            .isGlowing = json.value("blendFuncDestination", 0) == kOne,
        };
        if (!(file.lifespan.value > 0)) throw std::runtime_error("particleLifespan must be more than 0");
        checked(file.maxParticles, "maxParticles", 0, 10'000);
        return file;
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{}: {}", path, error.what()));
    }
}

struct FileEmitter::Particle {
    Point place;
    Point speed;  // units a second
    double startSize, finishSize;
    double startRotation, finishRotation;
    Color startColor, finishColor;
    double lifespan;  // seconds
    double age = 0;
};

FileEmitter::FileEmitter(const Params& params)
    : file_(EmitterFile::load(params.filePath, params.baseDir)),
      texture_(Texture::load(textureOf(params, file_))) {
    if (file_.isGlowing) blend = Blend::kAdditive;
}

FileEmitter::~FileEmitter() = default;

void FileEmitter::start() {
    resume();
    if (std::exchange(isEmitting_, true)) return;
    timer_.cancel();
    if (file_.duration >= 0)
        timer_ = ServiceTimer({.duration = file_.duration * 1000, .onTick = [this] { finish(); }});
    lastPlace_ = position();
    owed_ = 0;
    if (frames_) return;
    lastTime_ = Clock::now();
    frames_ = Frame::onEach([this] { advance(); });
}

void FileEmitter::stop() {
    isPaused_ = false;
    timer_.cancel();
    if (isEmitting_) finish();
}

void FileEmitter::pause() {
    isPaused_ = true;
    timer_.pause();
}

void FileEmitter::resume() {
    isPaused_ = false;
    timer_.resume();
}

void FileEmitter::finish() {
    isEmitting_ = false;
    timer_ = ServiceTimer(
        {.duration = (file_.lifespan.value + file_.lifespan.variance) * 1000, .onTick = [this] { end(); }});
    onStopped();
}

void FileEmitter::end() {
    onEnded();
    for (const Completion& completion : std::exchange(completions_, {})) {
        completion.callback();
        if (!completion.keepAlive) remove();
    }
}

void FileEmitter::addOnComplete(Callback<void()> callback, bool keepAlive) {
    completions_.push_back({std::move(callback), keepAlive});
}

// An emitter that has left the screen tells nobody.
void FileEmitter::onRemove() {
    isEmitting_ = false;
    timer_.cancel();
    completions_.clear();
}

void FileEmitter::advance() {
    const double now = Clock::now();
    const double seconds = (now - std::exchange(lastTime_, now)) / 1000;
    if (isPaused_) return;
    for (Particle& particle : particles_) {
        particle.age += seconds;
        particle.speed = particle.speed + Point{file_.gravityX, -file_.gravityY} * seconds;
        particle.place = particle.place + particle.speed * seconds;
    }
    std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.lifespan; });

    const Point before = std::exchange(lastPlace_, position());
    if (isEmitting_) {
        const double born = file_.maxParticles / file_.lifespan.value * seconds;
        // More than can live at a time would be in vain.
        for (owed_ = std::min<double>(owed_ + born, file_.maxParticles); owed_ >= 1; --owed_) emit(before);
    } else if (particles_.empty()) {
        frames_.end();
    }
}

// `before`: where the emitter was a frame ago. Its trail has no gaps, however fast it moves.
void FileEmitter::emit(Point before) {
    if (particles_.size() >= static_cast<size_t>(file_.maxParticles)) return;
    const Point place{file_.x.draw(), -file_.y.draw()};
    const double angle = file_.angle.draw() * std::numbers::pi / 180;
    const Point onTheWay = (before - position()) * randomBetween(0, 1);
    particles_.push_back({.place = file_.staysBehind ? toParent()(place) + onTheWay : place,
                          .speed = Point{std::cos(angle), -std::sin(angle)} * file_.speed.draw(),
                          .startSize = file_.startSize.draw(),
                          .finishSize = file_.finishSize.draw(),
                          .startRotation = -file_.startRotation.draw(),
                          .finishRotation = -file_.finishRotation.draw(),
                          .startColor = drawFrom(file_.startColor),
                          .finishColor = drawFrom(file_.finishColor),
                          .lifespan = file_.lifespan.draw()});
}

void FileEmitter::draw(Painter& painter) const {
    const Transform toNode = file_.staysBehind ? toParent().inverse() : Transform{};
    for (const Particle& particle : particles_) {
        const double part = particle.age / particle.lifespan;
        const double size = std::max(0.0, std::lerp(particle.startSize, particle.finishSize, part));
        const double turn = std::lerp(particle.startRotation, particle.finishRotation, part);
        painter.picture(*texture_, {0, 0, 1, 1}, {-size / 2, -size / 2, size, size},
                        toNode * Transform::placed(particle.place, turn, 1, 1),
                        mix(particle.startColor, particle.finishColor, part));
    }
}
