// The appearance and movement of particles. Lengths are in content units. Angles are in degrees, clockwise;
// the direction 0 points up. For each particle, a random number between 0 and `weightVariation` is added to
// `weight`. The other `...Variation` members work in the same way, unless noted otherwise.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "platform/Node.h"
#include "platform/Physics.h"
#include "platform/Sprite.h"
#include "zblibrary/audio/ZBAudio.h"

struct Particle;

struct ParticleType {
    std::string name;  // shown by `Particles::listEmitters`; callbacks can use it to recognise the type

    // `image` is a sprite sheet. Each particle shows one of its `frames`, chosen at random, or plays
    // `animation`. If `image` is empty, particles show `text`. If both are empty, each particle shows a
    // random file of `imagePath`.
    std::string image;
    std::vector<std::string> frames;
    std::optional<Sprite::Sequence> animation;
    std::string text;
    std::string font;
    double fontSize = 12;
    std::vector<std::string> imagePath;
    Size imageSize{16, 16};
    Point anchor{0.5, 0.5};
    Blend blendMode = Blend::kNormal;
    Color colorStart;
    std::optional<Color> colorChange;  // added to the colour per second; its alpha is ignored

    // Where particles start: at the emitter, on a line across its direction, on a circle, or in a disc.
    enum class Shape { kPoint, kLine, kRing, kDisc };
    Shape emissionShape = Shape::kPoint;
    double emissionRadius = 0;  // kLine: half the length of the line
    // Distance from one particle to the next: in units for kLine, in degrees for kRing and kDisc. Default:
    // particles start at random points of the shape. With a value, the first particle of each emitter starts
    // at 0.
    std::optional<double> emissionStep;
    Point offset;
    WeakRef<Group> drawParent;         // group that contains the particles; default: the emitter's parent
    const SoundInfo* sound = nullptr;  // played for each new particle

    double velocityStart = 0;      // units per second
    double velocityVariation = 0;  // also varies the direction: x and y of the velocity vary separately
    double velocityChange = 0;     // 0.1: 10 % faster in each second; negative: slower
    double directionStart = 0;
    double directionVariation = 0;  // 40: up to 20° to each side
    double weight = 0;              // 1: falls with an acceleration of 980 units / s²
    double weightVariation = 0;

    // Changes the direction after each interval, at once or gradually. The particle first flies in the
    // direction of its rotation, not of `directionStart`.
    enum class RandomMotion { kNone, kSudden, kSmooth };
    RandomMotion randomMotionMode = RandomMotion::kNone;
    double randomMotionInterval = 0;  // ms
    double randomMotionAmount = 0;    // 40: turns by up to 20° to each side

    double rotationStart = 0;
    double rotationVariation = 0;
    double rotationChange = 0;       // degrees per second
    bool useEmitterRotation = true;  // adds the emitter's direction to `rotationStart`
    bool autoOrientation = false;    // rotates particles to the direction in which they move
    // True: new particles fly towards the emitter, and their images point towards it. False: away from the
    // emitter. Default: the rotation of the emitter determines the direction.
    std::optional<bool> faceEmitter;

    double scaleStart = 1;
    double scaleVariation = 0;
    double scaleInSpeed = 0;   // per second, until the scale-out starts
    double scaleMax = 0;       // 0: no limit
    double scaleOutSpeed = 0;  // per second, negative; particles die below a scale of 0.01
    double scaleOutDelay = 0;  // ms from the creation of the particle until the scale-out starts
    bool scaleLoop = false;    // after falling to `scaleStart`, the scale grows again for `scaleOutDelay`

    double alphaStart = 1;
    double alphaVariation = 0;
    double alphaMin = 0;
    double alphaMinVariation = 0;
    double alphaMax = 1;
    double alphaMaxVariation = 0;
    double fadeInSpeed = 0;   // alpha per second, until the fade-out starts
    double fadeOutSpeed = 0;  // alpha per second, negative; particles die below an alpha of 0.01
    double fadeOutDelay = 0;  // ms from the creation of the particle until the fade-out starts
    bool fadeLoop = false;    // after falling to `alphaStart`, the alpha rises again for `fadeOutDelay`

    // A physics body that moves the particle. Without `parts`, the body is a rectangle around the image.
    //
    // A particle with a body is never scaled. It ignores `weight`, `velocityChange`, `autoOrientation`,
    // `bounceX` and `bounceY`. As its `randomMotionMode`, `kSmooth` acts like `kSudden`.
    std::optional<Physics::Body::Params> physics;
    // Called when the particle starts to touch `other`.
    Callback<void(const Particle&, Physics::Body& other)> onHit;

    double lifeTime = 1000;         // ms
    std::optional<Rect> drawArea;   // in content coordinates; default: the screen
    bool killOutsideScreen = true;  // kills particles that leave `drawArea`, unless they bounce
    bool bounceX = false;           // at the left and right edges of `drawArea`
    bool bounceY = false;           // at the top and bottom edges of `drawArea`
    double bounciness = 1;          // fraction of the speed left after a bounce at an edge or `kRepel` field
    int fxID = 0;                   // only force fields with the same `fxID` act on the particles

    Callback<bool(const Particle&, const Touch&)> onTouch;
};

// An existing particle, as it is passed to callbacks.
struct Particle {
    const ParticleType* type = nullptr;
    Point position;  // in coordinates of the group that contains the particle
    Point velocity;  // units per ms; doesn't include the emitter's scale
    double rotation = 0;
    double scale = 1;
    double alpha = 1;
};
