// Debris, dust and sparkles: many small pictures, each on a way of its own.
//
//     const ParticleType kSplinter{.image = "...-sheet.png", .frames = {"wood1", "wood2"}, .velocityStart =
//     300, ...};
//
//     top.add<ParticleEmitter>({.types = {{kSplinter, 4}}, .position = chest}).burst();
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/Listeners.h"
#include "platform/Node.h"
#include "platform/Sheet.h"

// What a particle looks like and how it moves. A variation is the most that chance adds to the value before
// it.
struct ParticleType {
    std::string image;                // a sheet
    std::vector<std::string> frames;  // each particle shows one of them

    Point offset;               // from the emitter to where it begins
    double emissionRadius = 0;  // or anywhere around there

    double velocityStart = 0;  // units a second
    double velocityVariation = 0;
    double directionStart = 0;      // degrees clockwise from straight up
    double directionVariation = 0;  // the angle in which they spread, half to either side
    double weight = 0;              // 1 falls 980 units a second faster with every second
    double weightVariation = 0;

    double rotationVariation = 0;  // degrees
    double rotationChange = 0;     // degrees a second

    double scaleStart = 1;
    double scaleVariation = 0;

    double alphaStart = 1;
    double alphaVariation = 0;
    double alphaMin = 0;
    double alphaMinVariation = 0;
    double alphaMax = 1;
    double alphaMaxVariation = 0;
    double fadeInSpeed = 0;   // alpha a second, until the fade-out
    double fadeOutSpeed = 0;  // alpha a second, so less than 0; whoever fades away is gone
    double fadeOutDelay = 0;  // ms after its birth

    double lifeTime = 1000;  // ms; it also ends where it leaves the screen
};

// Its particles lie in it: they move, scale and end with it.
class ParticleEmitter : public Node {
public:
    struct Source {
        ParticleType type;
        double emissionRate = 1;  // particles a second
    };
    struct Params {
        std::vector<Source> types;
        Point position;
    };
    explicit ParticleEmitter(const Params& params);
    ~ParticleEmitter() override;

    void start();
    void stop();  // what is on its way goes on

    // What a second would bring, all in the next frame. The emitter removes itself after the last particle.
    void burst();

    size_t countParticles() const;

    Rect box() const override { return {}; }
    void draw(Painter& painter) const override;
    std::string_view kind() const override { return "particles"; }

protected:
    bool isAnchored() const override { return false; }

private:
    struct Kind;
    struct Particle;
    enum class Mode { kIdle, kContinuous, kBurst, kSpent };

    void run(Mode mode);
    void advance();
    void emit(const Kind& kind, double now);
    static bool move(Particle& particle, double now, double seconds);

    std::vector<Kind> kinds_;
    std::vector<Particle> particles_;
    Mode mode_ = Mode::kIdle;
    double lastTime_ = 0;
    Subscription frames_;  // while there is anything to do
};
