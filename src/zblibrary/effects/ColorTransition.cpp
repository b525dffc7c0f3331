#include "zblibrary/effects/ColorTransition.h"

#include <utility>

#include "platform/Shape.h"
#include "zblibrary/widgets/StyledText.h"

Tween colorTransition(Node& node, ColorTransition how) {
    const auto show = [&node, from = how.from, to = how.to](double done) {
        const float alpha = from.a.value_or(1);
        const Color now =
            mix({from.r, from.g, from.b, alpha}, {to.r, to.g, to.b, to.a.value_or(alpha)}, done);
        setGroupFillColor(node, {now.r, now.g, now.b, from.a ? std::optional(now.a) : std::nullopt});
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
