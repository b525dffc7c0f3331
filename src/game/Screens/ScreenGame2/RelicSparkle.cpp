#include "game/Screens/ScreenGame2/RelicSparkle.h"

#include "game/Screens/ScreenGame2/ScreenGame2Stylesheet.h"
#include "zblibrary/core/Random.h"

namespace {
constexpr double kMinDelay = 2000, kMaxDelay = 5000;  // ms between two sparkles
constexpr double kGrowTime = 700;
constexpr double kHiddenScale = 0.001;
}  // namespace

RelicSparkle::RelicSparkle()
    : Image({.image = ScreenGame2Stylesheet::spritesImageSheet, .frame = "artifact_spark"}) {
    scaleTo(kHiddenScale);
    alpha = 0;
    scheduleTwinkle();
}

void RelicSparkle::scheduleTwinkle() {
    delayTimer_ = Timer({.duration = randomBetween(kMinDelay, kMaxDelay), .onTick = [this] { twinkle(); }});
}

void RelicSparkle::twinkle() {
    twinkling_ = Tween::to(*this, {.xScale = 1,
                                   .yScale = 1,
                                   .alpha = 1,
                                   .time = kGrowTime,
                                   .easing = Easing::inCubic,
                                   .loops = 1,
                                   .bounce = true,
                                   .easingBack = Easing::outCubic,
                                   .onComplete = [this] { scheduleTwinkle(); }});
}
