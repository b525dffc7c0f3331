#include "game/Player/EnergyManager.h"

#include <algorithm>

#include "game/Configs/Credits.h"
#include "game/Configs/SettingKeys.h"
#include "game/Configs/UpgradableConfig.h"
#include "platform/Timer.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/economy/ZBUpgradables.h"
#include "zblibrary/progress/ZBTrialsManager.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace EnergyManager {

namespace {

struct State {
    ZBUpgradable<UpgradeLevelInfo> amount{diamondUpgradable(kUpgradableEnergyAmount)};
    ZBUpgradable<UpgradeLevelInfo> time{diamondUpgradable(kUpgradableEnergyTime)};
    ZBTrialsManager refill{{.trialsCredit = std::string(kCreditEnergy)}};
    Timer autoUpdate;
    bool isUseEnabled = true;
};
Service<State> state{"EnergyManager"};

// The maximum and the refill time depend on the player's upgrades.
ZBTrialsManager& updatedRefill() {
    ZBTrialsManager& refill = state->refill;
    refill.params.maxTrials = state->amount.getLevelInfo()->value;
    refill.params.updateTime = state->time.getLevelInfo()->value;
    return refill;
}

}  // namespace

void start() { state.emplace(); }
void stop() { state.reset(); }

int getEnergy() { return static_cast<int>(std::clamp(ZBCredits::getCredits(kCreditEnergy), 0., 1e9)); }

int costOfAction() { return ZBSettings::read<int>(kSettingEnergyForAction); }
void setCostOfAction(int cost) { ZBSettings::write(kSettingEnergyForAction, cost); }
bool canAct() { return getEnergy() >= costOfAction(); }

void useEnergy(int amount) {
    {
        const AtomicSave atomicSave;  // saves the energy together with the start of the refill
        if (state->isUseEnabled) ZBCredits::removeCredits(kCreditEnergy, amount);
        updatedRefill().check();
    }
    ZBNotification::announce(kEnergyManagerNotification, energyInfo());
}

void setEnergyUseEnabled(bool isEnabled) { state->isUseEnabled = isEnabled; }

void addEnergy(int amount) { ZBCredits::addCredits(kCreditEnergy, amount); }

void checkEnergy() {
    updatedRefill().check();
    ZBNotification::announce(kEnergyManagerNotification, energyInfo());
}

EnergyNotificationInfo energyInfo() {
    const ZBTrialsManager& energy = updatedRefill();
    return {.energyAmount = getEnergy(),
            .energyMaxAmount = static_cast<int>(energy.params.maxTrials),
            .timeToUpdate = energy.timeToUpdate(),
            .recoverTime = energy.params.updateTime,
            .isMaxed = energy.isMaxed()};
}

double timeToFullEnergy() { return updatedRefill().timeToTrials(updatedRefill().params.maxTrials); }

void startAutoUpdate(double period) {
    state->autoUpdate = Timer({.duration = period, .count = kEndlessCount, .onTick = checkEnergy});
}
void stopAutoUpdate() { state->autoUpdate.cancel(); }

}  // namespace EnergyManager
