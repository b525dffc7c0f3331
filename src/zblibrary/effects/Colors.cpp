#include "zblibrary/effects/Colors.h"

#include <cmath>
#include <utility>

#include "platform/Shape.h"
#include "zblibrary/widgets/StyledText.h"

Tween colorTransition(Node& node, ColorTransition how) {
    const auto show = [&node, from = how.from, to = how.to](double done) {
        const auto part = static_cast<float>(done);
        FillColor color{std::lerp(from.r, to.r, part), std::lerp(from.g, to.g, part),
                        std::lerp(from.b, to.b, part), from.a};
        if (from.a && to.a) color.a = std::lerp(*from.a, *to.a, part);
        setGroupFillColor(node, color);
    };
    return Tween::to(node, {.time = how.time,
                            .delay = how.delay,
                            .easing = std::move(how.easing),
                            .onStep = show,
                            .onComplete = std::move(how.onComplete)});
}

void setGroupFillColor(Node& node, const FillColor& color) {
    const auto inPlaceOf = [&](const Color& before) {
        return Color{color.r, color.g, color.b, color.a.value_or(before.a)};
    };
    if (auto* text = dynamic_cast<StyledText*>(&node)) {
        text->setFillColor(inPlaceOf(text->fillColor()));
    } else if (const auto* group = dynamic_cast<const Group*>(&node)) {
        for (const auto& child : group->children()) setGroupFillColor(*child, color);
    } else if (auto* shape = dynamic_cast<Shape*>(&node);
               shape && !std::holds_alternative<Tiles>(shape->fill())) {
        const auto* before = std::get_if<Color>(&shape->fill());
        shape->setFill(inPlaceOf(before ? *before : Color{}));
    } else {
        node.tint = inPlaceOf(node.tint);
    }
}
