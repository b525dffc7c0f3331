#include "game/Screens/ScreenGame/Ripple.h"

#include <algorithm>

#include "game/Configs/ZBAudioConfig.h"
#include "game/Screens/ScreenGame/ScreenGameStylesheet.h"
#include "zblibrary/style/Image.h"

namespace {

// Each circle grows for kWaveTime ms. Fading in and fading out take kFadeTime ms each.
constexpr double kWaveTime = 1000, kFadeTime = 250;
constexpr double kTotalStartDelay = 800;
constexpr double kMinScale = 0.2;
constexpr double kFlattening = 0.72;  // vertical scale, as if the circles lay on the ground

int countWaves(int distance) {
    if (distance <= 1) return 5;
    if (distance <= 3) return 4;
    if (distance <= 6) return 3;
    return distance <= 9 ? 2 : 1;
}

}  // namespace

Ripple::Ripple(int distance) {
    const Color color{1, static_cast<float>((50 + 205 * (10 - distance) / 9.0) / 255), 1, 1};
    const double scale = std::max(kMinScale, 1.2 - distance / 10.0);
    yScale = kFlattening;
    const int waves = countWaves(distance);
    for (int i = 0; i < waves; ++i) {
        auto& wave = add<Image>({.image = ScreenGameStylesheet::tilesImageSheet, .frame = "proximity"});
        wave.tint = color;
        wave.alpha = 0;
        wave.scaleTo(kMinScale);
        const auto fade = [this, &wave](double to) {
            tweens_.start(Tween::to(wave, {.alpha = to, .time = kFadeTime}));
        };
        tweens_.start(Tween::to(wave, {.xScale = scale,
                                       .yScale = scale,
                                       .time = kWaveTime,
                                       .delay = i * kTotalStartDelay / waves,
                                       .onStart =
                                           [fade] {
                                               ZBAudio::playSound(kSFXRippleIntensityGeneral);
                                               fade(1);
                                           },
                                       .marks = {{0.75, [fade] { fade(0); }}},
                                       .onComplete =
                                           [this, isLast = i == waves - 1] {
                                               if (isLast) remove();
                                           }}));
    }
}
