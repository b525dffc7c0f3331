#include "zblibrary/effects/ForceField.h"

#include "platform/Shape.h"
#include "zblibrary/effects/Particles.h"

namespace {

constexpr Color kDebugColor{0, 1, 1};

}  // namespace

ForceField::ForceField(const Params& params)
    : mode(params.mode), strength(params.strength), radius(params.radius), fxID(params.fxID) {
    name = params.name;
    moveTo(params.position);
    Particles::include(*this);
    Particles::logDebug("CreateFxField(): ADDED FX FIELD '{}'", name);
    if (!params.debugDraw) return;
    add<Circle>(
        {.radius = radius, .fill = Color{0, 1, 1, 0.25}, .outline = {.width = 2, .color = kDebugColor}});
    if (mode != Mode::kPush && mode != Mode::kRedirect) return;
    std::vector<Point> arrow{{-0.2, 0},   {-0.2, -0.5}, {-0.5, -0.5}, {0, -1},
                             {0.5, -0.5}, {0.2, -0.5},  {0.2, 0}};
    for (Point& corner : arrow) corner = corner * radius;
    add<Line>({.points = arrow, .width = 3, .closed = true}).tint = kDebugColor;
}

void ForceField::onRemove() { Particles::logDebug("DeleteFXField(): DELETED FX FIELD '{}'", name); }
