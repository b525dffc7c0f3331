#include "game/Widgets/EnergyMeter.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/Configs/Credits.h"
#include "game/Widgets/BuyMoreButton.h"
#include "game/Widgets/GeneralStylesheet.h"

namespace {
constexpr Point kIcon{-62, 0};
}

EnergyMeter::EnergyMeter(const Params& params)
    : recoverBar_(add<LoadingBar>(meterBar(GeneralStylesheet::meter("refillmeter", 112, {0, 12})))),
      bar_(add<LoadingBar>(meterBar(GeneralStylesheet::meter("enmeter", 130)))),
      label_(add<StyledText>({.style = GeneralStylesheet::text::HudEnergyBarText})),
      icon_(add<Image>({.image = GeneralStylesheet::hudImageSheet, .frame = "en_icon"})),
      iapButton_(add<ButtonWidget>(buyMoreButton(kCreditEnergy, kIcon + Point{8, 7}))) {
    moveTo(params.position);
    icon_.moveTo(kIcon);
    show(EnergyManager::energyInfo(), false);
}

void EnergyMeter::onStart() {
    listen(kEnergyManagerNotification, [this](auto& energy) { show(energy, true); });
}

void EnergyMeter::show(const EnergyNotificationInfo& energy, bool animated) {
    const double fraction = static_cast<double>(energy.energyAmount) / energy.energyMaxAmount;
    // After an upgrade, the same energy is a smaller fraction. Don't animate that, because it isn't a loss.
    const bool isSameBar = std::exchange(maximum_, energy.energyMaxAmount) == energy.energyMaxAmount;
    bar_.setPercent(std::clamp(fraction, 0.0, 1.0), animated && isSameBar);
    label_.setText(fmt::format("{}/{}", energy.energyAmount, energy.energyMaxAmount));
    recoverBar_.setPercent(
        energy.isMaxed ? 1 : std::clamp(1 - energy.timeToUpdate / energy.recoverTime, 0.0, 1.0));
}
