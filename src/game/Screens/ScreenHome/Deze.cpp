#include "game/Screens/ScreenHome/Deze.h"

#include "game/Screens/ScreenHome/HomeStyles.h"
#include "zblibrary/motion/UtilsTransitions.h"

namespace {

constexpr Point kStartPosition{-100, 100}, kHoverPosition{70, -50};

Sprite::Params wings() {
    const auto frames = Sheet::load(HomeStyles::imageSheet)->numbersOf("bg_deze%d", 1, 2);
    return {.image = HomeStyles::imageSheet, .sequences = {{.frames = frames, .time = 150}}};
}

Tween::Params pulse(double delay) { return UtilsTransitions::swaying({.alpha = 1, .delay = delay}, 1000); }

}  // namespace

Deze::Deze(const Params& params)
    : trail_(add<Image>({.image = HomeStyles::imageSheet, .frame = "bg_deze_trail"})),
      firstSparks_(add<Image>({.image = HomeStyles::imageSheet, .frame = "bg_deze_sparks1"})),
      secondSparks_(add<Image>({.image = HomeStyles::imageSheet, .frame = "bg_deze_sparks2"})),
      fairy_(add<Sprite>(wings())) {
    moveTo(params.position);
    trail_.moveTo({0, -28});
    firstSparks_.moveTo({-6, -30});
    secondSparks_.moveTo({22, -26});
    for (Picture* picture : {&trail_, &firstSparks_, &secondSparks_}) picture->alpha = 0;
    fairy_.moveTo(kStartPosition);
}

void Deze::onStart() {
    fairy_.play();
    const auto hover = [this](Tween::Params motion, double time) {
        tweens.start(Tween::to(fairy_, UtilsTransitions::swaying(std::move(motion), time)));
    };
    tweens.start(Tween::to(
        fairy_,
        {.x = kHoverPosition.x, .time = 500, .delay = 200, .easing = Easing::inOutQuad, .onComplete = [=] {
             hover({.y = kHoverPosition.y + 2}, 1000);
         }}));
    tweens.start(Tween::to(fairy_, {.y = kHoverPosition.y, .time = 500, .delay = 200, .onComplete = [=] {
                                        hover({.x = kHoverPosition.x + 2}, 1300);
                                    }}));
    tweens.start(Tween::to(
        trail_, {.alpha = 1, .time = 500, .delay = 270, .easing = Easing::inQuart, .onComplete = [this] {
                     tweens.start(Tween::to(firstSparks_, pulse(0)));
                     tweens.start(Tween::to(secondSparks_, pulse(1000)));
                 }}));
}
