#include "zblibrary/effects/ColorTransition.h"

#include <utility>

#include "platform/Shape.h"
#include "zblibrary/widgets/StyledText.h"

Tween colorTransition(Node& node, ColorTransition transition) {
    const auto applyColor = [&node, from = transition.from, to = transition.to](double progress) {
        const float alpha = from.a.value_or(1);
        const Color color =
            mix({from.r, from.g, from.b, alpha}, {to.r, to.g, to.b, to.a.value_or(alpha)}, progress);
        setGroupFillColor(node, {color.r, color.g, color.b, from.a ? std::optional(color.a) : std::nullopt});
    };
    return Tween::to(node, {.time = transition.time,
                            .delay = transition.delay,
                            .easing = std::move(transition.easing),
                            .onStep = applyColor,
                            .onComplete = std::move(transition.onComplete)});
}

void setGroupFillColor(Node& node, const FillColor& color) {
    const auto withOldAlpha = [&](const Color& oldColor) {
        return Color{color.r, color.g, color.b, color.a.value_or(oldColor.a)};
    };
    if (auto* text = dynamic_cast<StyledText*>(&node)) {
        text->setFillColor(withOldAlpha(text->fillColor()));
    } else if (const auto* group = dynamic_cast<const Group*>(&node)) {
        for (const auto& child : group->children()) setGroupFillColor(*child, color);
    } else if (auto* shape = dynamic_cast<Shape*>(&node);
               shape && !std::holds_alternative<Tiles>(shape->fill())) {
        const auto* oldColor = std::get_if<Color>(&shape->fill());
        shape->setFill(withOldAlpha(oldColor ? *oldColor : Color{}));
    } else {
        node.tint = withOldAlpha(node.tint);
    }
}
