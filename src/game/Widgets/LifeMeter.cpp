#include "game/Widgets/LifeMeter.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/Widgets/FloatingTexts.h"
#include "game/Widgets/GeneralStylesheet.h"

namespace {

constexpr Point kHeart{-38, 0};

double lifeFraction(int life, int maximum) { return std::clamp(double(life) / maximum, 0.0, 1.0); }

}  // namespace

LifeMeter::LifeMeter(const Params& params)
    : bar_(add<LoadingBar>(meterBar(GeneralStylesheet::meter("healthmeter", 79)))),
      icon_(add<Image>({.image = GeneralStylesheet::hudImageSheet, .frame = "health_icon"})) {
    moveTo(params.position);
    icon_.moveTo(kHeart);
    build(LifeManager::getLife(), LifeManager::getLifeMaxAmount());
}

void LifeMeter::build(int life, int maximum) {
    maximum_ = maximum;
    bar_.setPercent(lifeFraction(life, maximum));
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
    bar_.setPercent(lifeFraction(life.lifeAmount, maximum_), true);
    label_->setValue(life.lifeAmount, {.time = 100});
    if (life.amount == 0) return;
    const auto showChange = [this](const TextStyle& style, const std::string& label) -> Node& {
        return FloatingTexts::floatAway(*this, {.style = style,
                                                .label = label,
                                                .position = kHeart,
                                                .deltaY = 20,
                                                .time = 400,
                                                .fadeTime = 1500});
    };
    if (life.amount > 0) {
        // If the hero gains health again while the last gain is still visible, show the sum instead of
        // overlapping texts.
        shownGain_ = life.amount + (gainText_ ? shownGain_ : 0);
        if (gainText_) gainText_->remove();
        gainText_ = showChange(GeneralStylesheet::text::HudHealingText, fmt::format("+{}", shownGain_));
    } else {
        showChange(GeneralStylesheet::text::HudDamageText, fmt::to_string(life.amount));
    }
    if (life.isCritical)
        FloatingTexts::shrinkIn(*this, {15, 18}, GeneralStylesheet::text::DamageCriticalText, "CRITICAL!",
                                1000);
}
