#include "game/Widgets/FloatingTexts.h"

#include "platform/Tween.h"
#include "zblibrary/core/Random.h"
#include "zblibrary/widgets/StyledText.h"

namespace FloatingTexts {

namespace {

constexpr double kScatter = 5;  // largest random offset to the left or right, in units

// Runs `movement`, then fades the text out within `time` ms and removes it.
void moveAndFade(Node& text, Tween::Params movement, double time) {
    movement.alpha = 1;
    movement.onComplete = [&text, time] {
        Tween::to(text, {.alpha = 0,
                         .time = time,
                         .easing = Easing::inQuad,  // fades slowly at first, so that the text can be read
                         .onComplete = [&text] { text.remove(); }})
            .detach();
    };
    Tween::to(text, std::move(movement)).detach();
}

}  // namespace

Node& floatAway(Group& layer, const Floating& text) {
    auto& node =
        layer.add<StyledText>({.style = text.style,
                               .label = text.label,
                               .position = text.position + Point{randomBetween(-kScatter, kScatter), 0}});
    node.alpha = text.initialAlpha;
    moveAndFade(node, {.y = node.y + text.deltaY, .time = text.time, .easing = Easing::outCubic},
                text.fadeTime);
    return node;
}

void shrinkIn(Group& layer, Point position, const TextStyle& style, const char* label, double fadeTime) {
    auto& node = layer.add<StyledText>({.style = style, .label = label, .position = position});
    node.scaleTo(3);
    node.alpha = 0;
    moveAndFade(node, {.xScale = 1, .yScale = 1, .time = 100}, fadeTime);
}

}  // namespace FloatingTexts
