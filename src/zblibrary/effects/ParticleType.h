// What particles look like and how they move. Lengths are content units, angles degrees clockwise, and 0
// points straight up. A variation is the most that chance adds to the value before it.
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
    std::string name;  // for whoever tells particles apart, and in lists

    // Its look: frames of a sheet, of which each particle shows one, or all in turn when there is an
    // animation. Without a sheet a text, without a text one of some picture files.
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
    std::optional<Color> colorChange;  // a second, without regard to its alpha

    // Where it begins: at the emitter, on a line across its direction, on a ring or anywhere in a disc.
    enum class Shape { kPoint, kLine, kRing, kDisc };
    Shape emissionShape = Shape::kPoint;
    double emissionRadius = 0;           // half the line
    std::optional<double> emissionStep;  // units or degrees from one particle to the next; left out: chance
    Point offset;
    WeakRef<Group> drawParent;         // where it flies; left out: beside the emitter
    const SoundInfo* sound = nullptr;  // at each birth

    double velocityStart = 0;  // units a second
    double velocityVariation = 0;
    double velocityChange = 0;  // part of the speed a second
    double directionStart = 0;
    double directionVariation = 0;  // the angle in which they spread, half to either side
    double weight = 0;              // 1 falls 980 units a second faster with every second
    double weightVariation = 0;

    // A new direction within an angle, every now and then.
    enum class RandomMotion { kNone, kSudden, kSmooth };
    RandomMotion randomMotionMode = RandomMotion::kNone;
    double randomMotionInterval = 0;  // ms
    double randomMotionAmount = 0;    // degrees, half to either side

    double rotationStart = 0;
    double rotationVariation = 0;
    double rotationChange = 0;        // a second
    bool useEmitterRotation = true;   // adds it
    bool autoOrientation = false;     // looks where it flies
    std::optional<bool> faceEmitter;  // begins looking at it, or away from it; and flies there

    double scaleStart = 1;
    double scaleVariation = 0;
    double scaleInSpeed = 0;   // a second, until the scale-out
    double scaleMax = 0;       // 0: none
    double scaleOutSpeed = 0;  // a second; whoever shrinks away is gone
    double scaleOutDelay = 0;  // ms after its birth
    bool scaleLoop = false;    // begins anew instead

    double alphaStart = 1;
    double alphaVariation = 0;
    double alphaMin = 0;
    double alphaMinVariation = 0;
    double alphaMax = 1;
    double alphaMaxVariation = 0;
    double fadeInSpeed = 0;   // alpha a second, until the fade-out
    double fadeOutSpeed = 0;  // alpha a second, so less than 0; whoever fades away is gone
    double fadeOutDelay = 0;  // ms after its birth
    bool fadeLoop = false;    // begins anew instead

    // A body of its own, which moves by the laws of all others. Without parts it is as large as its picture.
    std::optional<Physics::Body::Params> physics;
    Callback<void(const Particle&, Physics::Body& other)> onHit;  // its body begins to touch another

    double lifeTime = 1000;         // ms
    std::optional<Rect> drawArea;   // in the content; left out: the screen
    bool killOutsideScreen = true;  // outside of that area
    bool bounceX = false;           // off its left and right edge
    bool bounceY = false;           // off the others
    double bounciness = 1;          // what a bounce leaves of the speed
    int fxID = 0;                   // of the force fields that act on it

    Callback<bool(const Particle&, const Touch&)> onTouch;
};

// One that is on its way.
struct Particle {
    const ParticleType* type = nullptr;
    Point position;  // in the group in which it flies
    Point velocity;  // units a ms, where its emitter had a scale of 1
    double rotation = 0;
    double scale = 1;
    double alpha = 1;
};
