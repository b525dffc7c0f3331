// Measures the cost per frame of 5,000 particles with two force fields. For comparison, a bare loop moves,
// fades and tests the same number of particles.

#include "zblibrary/effects/Particles.h"

#include <fmt/core.h>

#include <vector>

#include "Cost.h"
#include "platform/Frame.h"
#include "platform/Screen.h"
#include "zblibrary/core/Random.h"
#include "zblibrary/effects/Directions.h"
#include "zblibrary/effects/ForceField.h"
#include "zblibrary/effects/ParticleEmitter.h"

namespace {

constexpr int kCount = 5'000;

// State of one particle in the bare loop. The loop never changes `weight`, `emitterAlpha` and
// `emitterScale`; at their defaults they don't affect the result, but the calculations with them
// are still done.
struct Spark {
    Point position, lastPosition, speed;
    double rotation = 0, scale = 1, alpha = 1, weight = 0, death = 1e9;
    double ownAlpha = 1, emitterAlpha = 1, emitterScale = 1;
};

}  // namespace

int main() {
    // The same area in which the bare loop lets its sparks bounce.
    Screen::setPixelSize({480, 320});
    constexpr double kRadius = 60;
    constexpr double kStrength = 0.001;  // too weak to hold a particle in a field
    constexpr double kSpeed = 0.1;
    const Point fields[] = {{150, 160}, {330, 160}};

    std::vector<Spark> sparks(kCount);
    // Sparks start at most 100 units from the centre, so y lies between 60 and 260 and none starts
    // beyond a border.
    for (size_t i = 0; i < sparks.size(); ++i)
        sparks[i] = {.position = Point{240, 160} + unitVector(randomBetween(0, 360)) * randomBetween(0, 100),
                     .speed = unitVector(randomBetween(0, 360)) * kSpeed};
    double now = 0;
    const Cost bare = measure([&] {
        const double step = Frame::duration();
        now += step;
        for (Spark& spark : sparks) {
            // Must be saved before the move, because the force fields and the borders below go
            // back to it.
            spark.lastPosition = spark.position;
            spark.position = spark.position + spark.speed * (step * spark.emitterScale);
            spark.speed.y += spark.weight * step;
            spark.rotation += 0.1 * step;
            // Loses 0.01 per second, so alpha reaches its lower limit of 0.5 after 50 seconds.
            spark.ownAlpha = std::clamp(spark.ownAlpha - 0.00001 * step, 0.5, 1.0);
            spark.alpha = spark.ownAlpha * spark.emitterAlpha;
            for (const Point& field : fields) {
                const Point delta = field - spark.position;
                const double squared = delta.x * delta.x + delta.y * delta.y;
                // Comparing squares avoids the square root for sparks outside the field.
                if (squared > kRadius * kRadius) continue;
                // The factor in the brackets falls from 1 at the centre to 0 at the radius; at a
                // distance of 30 it is 0.5.
                spark.speed = spark.speed + delta * ((1 - std::sqrt(squared) / kRadius) * kStrength / 1500);
                // Repeats the move from the old position with the new speed. Adding to the current
                // position would move the spark twice in a frame.
                spark.position = spark.lastPosition + spark.speed * step;
            }
            // Turns the spark around and restores the coordinate from before the move, so that it
            // doesn't stay outside and turn again in the next frame. If both coordinates are
            // outside, only x is handled in this frame.
            if (spark.position.x < 0 || spark.position.x > 480) {
                spark.speed.x *= -1;
                spark.position.x = spark.lastPosition.x;
            } else if (spark.position.y < 0 || spark.position.y > 320) {
                spark.speed.y *= -1;
                spark.position.y = spark.lastPosition.y;
            }
        }
    });
    print("bare loop over 5,000 sparks", bare, bare);

    Group scene;
    for (const Point& field : fields)
        scene.add<ForceField>({.position = field, .strength = kStrength, .radius = kRadius});
    // The emitter takes speeds per second where the loop uses milliseconds, so 0.1 becomes 100 for
    // both velocity and rotation.
    const ParticleType spark{.text = "*",
                             .emissionShape = ParticleType::Shape::kDisc,
                             .emissionRadius = 100,
                             .velocityStart = kSpeed * 1000,
                             .directionVariation = 360,
                             .rotationChange = 100,
                             .alphaMin = 0.5,
                             .fadeInSpeed = -0.01,
                             .lifeTime = 1e9,
                             .bounceX = true,
                             .bounceY = true};
    scene.add<ParticleEmitter>({.types = {{spark, kCount}}, .position = {240, 160}}).burst();
    Frame::advance();
    print("5,000 particles, 2 force fields", measure([] { Frame::advance(); }), bare);
    // Fewer than 5,000 would mean that the measured frames had less work than the bare loop.
    fmt::print("{} particles are left\n", Particles::count());
}
