#include "zblibrary/effects/Colors.h"

#include <cmath>
#include <utility>

Tween colorTransition(Node& node, ColorTransition how) {
    const auto show = [&node, from = how.from, to = how.to](double done) {
        const auto part = static_cast<float>(done);
        node.tint.r = std::lerp(from.r, to.r, part);
        node.tint.g = std::lerp(from.g, to.g, part);
        node.tint.b = std::lerp(from.b, to.b, part);
        if (from.a) node.tint.a = std::lerp(*from.a, to.a.value_or(*from.a), part);
    };
    return Tween::to(node, {.time = how.time,
                            .delay = how.delay,
                            .easing = std::move(how.easing),
                            .onStep = show,
                            .onComplete = std::move(how.onComplete)});
}

void setGroupFillColor(Node& node, const Color& color) {
    const auto* group = dynamic_cast<const Group*>(&node);
    if (!group) {
        node.tint = color;
        return;
    }
    for (const auto& child : group->children()) setGroupFillColor(*child, color);
}
