#include "zblibrary/effects/ForceField.h"

#include <cmath>

#include "platform/Shape.h"
#include "zblibrary/effects/Particles.h"

namespace {

constexpr Color kColor{0, 1, 1};
constexpr double kCalm = 16;  // units around the middle of one that attracts
int lastNumber = 0;

}  // namespace

ForceField::ForceField(const Params& params)
    : mode(params.mode),
      strength(params.strength),
      radius(params.radius),
      fxID(params.fxID),
      number_(++lastNumber) {
    moveTo(params.position);
    Particles::include(*this);
    if (!params.isShown) return;
    add<Circle>({.radius = radius, .fill = Color{0, 1, 1, 0.25}, .outline = {.width = 2, .color = kColor}});
    if (mode != Mode::kPush && mode != Mode::kRedirect) return;
    std::vector<Point> arrow{{-0.2, 0},   {-0.2, -0.5}, {-0.5, -0.5}, {0, -1},
                             {0.5, -0.5}, {0.2, -0.5},  {0.2, 0}};
    for (Point& corner : arrow) corner = corner * radius;
    add<Line>({.points = arrow, .width = 3, .closed = true}).tint = kColor;
}

void ForceField::steer(Particle& particle, Point way, double distance, double reach, Point direction) const {
    Point& speed = particle.speed;
    const double power = (1 - distance / reach) * strength / 1500;
    switch (mode) {
        case Mode::kAttract:
            if (distance > kCalm) speed = speed + way * power;
            break;
        case Mode::kRepel: {
            if (distance == 0) break;  // nowhere is away
            const Point away = way * (-particle.type->bounciness / distance);
            speed = {away.x * std::abs(speed.x), away.y * std::abs(speed.y)};
            break;
        }
        case Mode::kKill: break;
        case Mode::kPush: speed = speed + (direction - speed) * power; break;
        case Mode::kRedirect: speed = direction * (strength / 1000); break;
    }
}
