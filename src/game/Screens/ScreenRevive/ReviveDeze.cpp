#include "game/Screens/ScreenRevive/ReviveDeze.h"

#include "game/Screens/ScreenRevive/ReviveStyles.h"
#include "zblibrary/motion/UtilsTransitions.h"

namespace {

const ParticleType kSparkle{.image = ReviveStyles::imageSheet,
                            .frames = {"particle_fairy"},
                            .emissionShape = ParticleType::Shape::kDisc,
                            .emissionRadius = 50,
                            .directionVariation = 120,
                            .weight = 0.03,
                            .scaleStart = 0.5,
                            .scaleVariation = 0.5,
                            .alphaVariation = 1,
                            .alphaMinVariation = 1,
                            .alphaMaxVariation = 1,
                            .fadeInSpeed = 1,
                            .fadeOutSpeed = -2,
                            .fadeOutDelay = 2000,
                            .lifeTime = 10000};

Sprite::Params wings() {
    const auto frames = Sheet::load(ReviveStyles::imageSheet)->numbersOf("revive_deze%d", 1, 3);
    return {.image = ReviveStyles::imageSheet, .sequences = {{.frames = frames, .time = 200}}};
}

}  // namespace

ReviveDeze::ReviveDeze(const Params& params)
    : sparkles_(add<Group>().add<ParticleEmitter>({.types = {{kSparkle, 30}}})),
      fairy_(add<Sprite>(wings())) {
    moveTo(params.position);
    fairy_.alpha = 0;
}

void ReviveDeze::onStart() {
    fairy_.play();
    tweens.start(
        Tween::to(fairy_, {.alpha = 1, .time = 1500, .easing = Easing::inOutQuad, .onComplete = [this] {
                               sparkles_.start();
                               tweens.start(Tween::to(fairy_, UtilsTransitions::swaying({.y = 4}, 1000)));
                               tweens.start(Tween::to(fairy_, UtilsTransitions::swaying({.x = 4}, 1300)));
                           }}));
}
