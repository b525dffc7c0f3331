#include "game/Widgets/FloatingTexts.h"

#include "platform/Tween.h"
#include "zblibrary/core/Random.h"
#include "zblibrary/widgets/StyledText.h"

namespace FloatingTexts {

namespace {

constexpr double kScatter = 5;  // units to either side

// Once it has done `first`.
void fade(Node& text, Tween::Params first, double time) {
    first.alpha = 1;
    first.onComplete = [&text, time] {
        Tween::to(text, {.alpha = 0,
                         .time = time,
                         .easing = Easing::inQuad,  // there is something to read
                         .onComplete = [&text] { text.remove(); }})
            .detach();
    };
    Tween::to(text, std::move(first)).detach();
}

}  // namespace

Node& floatAway(Group& layer, const Floating& text) {
    auto& words =
        layer.add<StyledText>({.style = text.style,
                               .label = text.label,
                               .position = text.position + Point{randomBetween(-kScatter, kScatter), 0}});
    words.alpha = text.initialAlpha;
    fade(words, {.y = words.y + text.deltaY, .time = text.time, .easing = Easing::outCubic}, text.fadeTime);
    return words;
}

void shrinkIn(Group& layer, Point position, const TextStyle& style, const char* label, double fadeTime) {
    auto& words = layer.add<StyledText>({.style = style, .label = label, .position = position});
    words.scaleTo(3);
    words.alpha = 0;
    fade(words, {.xScale = 1, .yScale = 1, .time = 100}, fadeTime);
}

}  // namespace FloatingTexts
