#include "game/Widgets/LifeMeter.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/Widgets/GeneralStylesheet.h"

namespace {

constexpr Point kIcon{-38, 0};
constexpr int kNumberShift = 5;  // units to either side

double partOf(int life, int maximum) { return std::clamp(double(life) / maximum, 0.0, 1.0); }

}  // namespace

LifeMeter::LifeMeter(const Params& params)
    : bar_(add<LoadingBar>(meterBar(GeneralStylesheet::meter("healthmeter", 79)))) {
    moveTo(params.position);
    add<Image>({.image = GeneralStylesheet::hudImageSheet, .frame = "health_icon"}).moveTo(kIcon);
    build(LifeManager::getLife(), LifeManager::getLifeMaxAmount());
}

void LifeMeter::build(int life, int maximum) {
    maximum_ = maximum;
    bar_.setPercent(partOf(life, maximum));
    if (label_) label_->remove();
    label_ = &insert(std::make_unique<UpdatableText>(
                         UpdatableText::Params{.style = GeneralStylesheet::text::HudLifeBarText,
                                               .value = static_cast<double>(life),
                                               .stringFormat = fmt::format("%d/{}", maximum),
                                               .position = {4, 0}}),
                     1);
}

void LifeMeter::onStart() {
    listen(kLifeManagerNotication, [this](auto& life) { show(life); });
}

void LifeMeter::show(const LifeNotificationInfo& life) {
    if (life.lifeMaxAmount != maximum_) build(life.lifeAmount, life.lifeMaxAmount);
    bar_.setPercent(partOf(life.lifeAmount, maximum_), true);
    label_->setValue(life.lifeAmount, {.time = 100});
    if (life.amount == 0) return;
    floatNumber(life.amount);
    if (life.isCritical) burstCritical();
}

void LifeMeter::floatNumber(int amount) {
    const int shift = std::uniform_int_distribution(-kNumberShift, kNumberShift)(random_);
    auto& number = add<StyledText>({.style = GeneralStylesheet::text::HudDamageText,
                                    .label = fmt::format("{}{}", amount > 0 ? "+" : "", amount),
                                    .position = kIcon + Point{static_cast<double>(shift), 0}});
    tweens.start(Tween::to(
        number, {.y = number.y + 20, .time = 400, .easing = Easing::outCubic, .onComplete = [this, &number] {
                     tweens.start(Tween::to(
                         number, {.alpha = 0, .time = 1500, .onComplete = [&number] { number.remove(); }}));
                 }}));
}

void LifeMeter::burstCritical() {
    auto& burst = add<StyledText>(
        {.style = GeneralStylesheet::text::DamageCriticalText, .label = "CRITICAL!", .position = {15, 18}});
    burst.scaleTo(3);
    burst.alpha = 0;
    tweens.start(Tween::to(
        burst, {.xScale = 1, .yScale = 1, .alpha = 1, .time = 100, .onComplete = [this, &burst] {
                    tweens.start(Tween::to(
                        burst, {.alpha = 0, .time = 1000, .onComplete = [&burst] { burst.remove(); }}));
                }}));
}
