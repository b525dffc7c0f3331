#include "game/Widgets/ExperienceMeter.h"

#include "game/Widgets/GeneralStylesheet.h"

ExperienceMeter::ExperienceMeter(const Params& params)
    : bar_(add<LoadingBar>(meterBar(GeneralStylesheet::meter("xpmeter", 64)))),
      label_(add<UpdatableText>({.style = GeneralStylesheet::text::HudExperienceBarText,
                                 .value = static_cast<double>(ExperienceManager::getCurrentLevel()),
                                 .stringFormat = "LV %d",
                                 .position = {4, 0}})),
      shownLevel_(ExperienceManager::getCurrentLevel()) {
    moveTo(params.position);
    add<Image>({.image = GeneralStylesheet::hudImageSheet, .frame = "xp_icon"}).moveTo({-30, 0});
    bar_.setPercent(ExperienceManager::getCurrentExpPercent() / 100);
}

void ExperienceMeter::onStart() {
    listen(kExperienceManagerNotication, [this](auto& experience) {
        bar_.stop();  // otherwise, the previous `fill` would also continue
        fill(experience.finalLevel, experience.finalExperiencePercent / 100);
    });
}

void ExperienceMeter::fill(int finalLevel, double finalFraction) {
    if (shownLevel_ >= finalLevel) return bar_.setPercent(finalFraction, true);
    bar_.setPercent(1, true, [=, this] {
        showNextLevel();
        bar_.setPercent(0);
        fill(finalLevel, finalFraction);
    });
}

void ExperienceMeter::showNextLevel() {
    label_.setValue(++shownLevel_, {.time = 100});
    tweens.start("level", Tween::to(label_, {.xScale = 1.5,
                                             .yScale = 1.5,
                                             .alpha = 0,
                                             .time = 400,
                                             .easing = Easing::inExpo,
                                             .onComplete = [this] {
                                                 tweens.start("level",
                                                              Tween::to(label_, {.xScale = 1,
                                                                                 .yScale = 1,
                                                                                 .alpha = 1,
                                                                                 .time = 400,
                                                                                 .easing = Easing::outExpo}));
                                             }}));
}
