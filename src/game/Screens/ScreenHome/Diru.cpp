#include "game/Screens/ScreenHome/Diru.h"

#include "game/Screens/ScreenHome/HomeStyles.h"
#include "platform/Screen.h"
#include "zblibrary/motion/UtilsTransitions.h"

Diru::Diru()
    : body_(add<Image>({.image = HomeStyles::imageSheet, .frame = "bg_diru"})),
      beard_(add<Image>({.image = HomeStyles::imageSheet, .frame = "bg_diru_beard"})) {
    const Rect& screen = Screen::geometry().visible;
    // Start outside of the screen, because Diru slides in. Start so low that his boots stay at the bottom of
    // the screen while he sways.
    moveTo({screen.x - 0.85 * body_.width(), screen.bottom() - 98});
    rotation = -3;
}

void Diru::onStart() {
    timers.start(
        {.duration = 100, .count = kEndlessCount, .onTick = [this] { beard_.visible = !beard_.visible; }});
    const auto swing = [this](Tween::Params motion, double time) {
        tweens.start(Tween::to(*this, UtilsTransitions::swaying(std::move(motion), time)));
    };
    tweens.start(Tween::to(
        *this,
        {.x = x + 1.4 * body_.width(), .time = 1000, .easing = Easing::outQuad, .onComplete = [=, this] {
             swing({.x = x - 10, .rotation = 3}, 3000);
             swing({.y = y - 10}, 2200);
         }}));
}
